#!/usr/bin/env python3
"""Refuses what the compiler accepts and the idioms don't:

- a lambda in a statement with co_yield or co_await: g++ 12 destroys what it captures twice;
- a handler X_Init, X_Proc or X_Term whose X is no state of its class, its bases or the classes derived from it:
  it would never be called;
- an include of what stands above or beside: see LAYERS.
"""
import re
import sys
from pathlib import Path

# Each folder may include those of the lines before its own, none beside it. What isn't named stands with 'game', on top.
# The server shares the game's records and knows nothing else of it.
LAYERS = '''
  platform
  framework
  game/api
  game/data
  game/common
  game/ui
  game/chara
  game/guide game/shop
  game/boot
  game/home
  game/idols game/lesson game/menu game/minigame game/photo game/styling
  game/story
  game/training
  game/album game/firstrun game/rewards
  game
'''.strip().splitlines()
FOLDERS = ['platform', 'framework', 'game', 'server', 'app', 'tools']
LAMBDA = re.compile(r'\[[^\]\[]*\]\s*(\([^)]*\)\s*(mutable\s*)?(->[^{]*)?)?\{')
CLASS = re.compile(r'\b(?:class|struct)\s+(\w+)(?:\s+final)?\s*(?::([^{;]*))?\{')
NAMESPACE = re.compile(r'\bnamespace\s+([\w:]+)\s*\{')
STATES = re.compile(r'\bSTATES\(\s*\w+\s*,([^)]*)\)')
HANDLER = re.compile(r'\bvoid\s+(?:(\w+)::)?(\w+)_(?:Init|Proc|Term)\s*\(\s*\)')


def plain(text):
    """The code without comments and texts, with its lines kept."""
    pattern = r'//[^\n]*|/\*.*?\*/|R"(\w*)\(.*?\)\1"|"(?:\\.|[^"\\\n])*"|\'(?:\\.|[^\'\\\n])\''
    return re.sub(pattern, lambda found: '""' + '\n' * found[0].count('\n'), text, flags=re.S)


def yielding_lambdas(code):
    for found in re.finditer(r'\bco_(?:yield|await)\b', code):
        begin = max(code.rfind(mark, 0, found.start()) for mark in ';{}') + 1
        end, depth = found.end(), 0
        while end < len(code) and (depth or code[end] != ';'):
            depth += {'{': 1, '}': -1}.get(code[end], 0)
            end += 1
        if LAMBDA.search(code[begin:end]):
            yield code.count('\n', 0, found.start()) + 1, 'a lambda in a statement with ' + found[0]


def body_end(code, start):
    depth = 1
    while start < len(code) and depth:
        depth += {'{': 1, '}': -1}.get(code[start], 0)
        start += 1
    return start


def read_classes(files):
    """For each class, by namespace and name: its states, the names of its bases, its handlers with their places."""
    classes = {}
    for path, code in files.items():
        for found in CLASS.finditer(code):
            spaces = NAMESPACE.findall(code, 0, found.start())
            body = code[found.end():body_end(code, found.end())]
            states, bases, handlers = classes.setdefault((spaces[-1] if spaces else '', found[1]), (set(), set(), []))
            for listed in STATES.finditer(body):
                states.update(re.findall(r'\w+', listed[1]))
            bases.update(re.findall(r'(\w+)\s*(?:<[^>]*>)?\s*(?:,|$)', found[2] or ''))
            for handler in HANDLER.finditer(body):
                line = code.count('\n', 0, found.end() + handler.start()) + 1
                handlers.append((path, line, handler[2]))
    return classes


def family(key, classes):
    """The class with all that it derives from and all that derive from it: either may list the states."""
    def bases(key):
        for name in classes[key][1]:
            near = (key[0], name)
            yield from [near] if near in classes else [other for other in classes if other[1] == name]

    def above(key, seen):
        for base in bases(key):
            if base not in seen:
                seen.add(base)
                above(base, seen)
        return seen

    return {key} | above(key, set()) | {other for other in classes if key in above(other, set())}


def lost_handlers(files):
    classes = read_classes(files)
    for key, (_, _, handlers) in classes.items():
        states = set().union(*(classes[other][0] for other in family(key, classes))) if handlers else set()
        for path, line, state in handlers:
            if state not in states:
                yield path, line, f'{key[1]} has no state {state} for this handler'


def layer(path):
    """The line of the innermost folder that holds the file, and the folder; None for those that may include everything."""
    if path.startswith('server/'):
        path = 'game/api/'
    return max(((line, name) for line, names in enumerate(LAYERS) for name in names.split() if path.startswith(name + '/')),
               default=None, key=lambda found: len(found[1]))


def upward_includes(files):
    for path, text in files.items():
        own = layer(str(path))
        for found in re.finditer(r'^#include "([^"]+)"', text, re.M):
            other = layer(found[1])
            above = own and other and own != other and own[0] <= other[0]
            if above or (found[1].startswith('server/') and str(path).startswith('game/') and 'test' not in str(path)):
                yield path, text.count('\n', 0, found.start()) + 1, 'nothing here may know ' + found[1]


def faults(files):
    upward = list(upward_includes(files))
    files = {path: plain(text) for path, text in files.items()}
    found = [(path, line, what) for path, code in files.items() for line, what in yielding_lambdas(code)]
    return found + list(lost_handlers(files)) + upward


def check_itself():
    bad = '''
      struct Base { STATES(State, None, Wait) void Wait_Proc(); };
      struct Screen : public Base { void Wait_Init(); void Wiat_Term(); };
      Routine run() { co_yield start(this, [=] { go(); }); }'''
    good = '''
      struct Screen { STATES(State, None, Load, Play) void Load_Init(); virtual void Play_Proc() {} };
      Routine run() { auto job = pool([=] { return 1; }); while (!job->done()) co_yield Wait{.seconds = 2}; }'''
    assert len(faults({'bad': bad})) == 2, faults({'bad': bad})
    assert not faults({'good': good}), faults({'good': good})
    for path, included, fault in (('game/ui/parts/a.h', 'game/home/b.h', True), ('game/home/a.h', 'game/boot/b.h', False),
                                  ('game/boot/a.h', 'game/home/b.h', True), ('game/shop/a.h', 'game/guide/b.h', True),
                                  ('game/shop/top/a.h', 'game/shop/age/b.h', False),
                                  ('game/home/a_test.cpp', 'game/debug/b.h', True), ('game/debug/a.h', 'game/home/b.h', False),
                                  ('server/a.cpp', 'game/data/b.h', True), ('app/a.cpp', 'server/b.h', False)):
        assert bool(faults({path: f'#include "{included}"'})) == fault, path


def main():
    check_itself()
    files = [path for folder in FOLDERS for path in Path(folder).rglob('*.*') if path.suffix in ('.h', '.cpp')]
    found = faults({path: path.read_text() for path in sorted(files)})
    for path, line, what in found:
        print(f'{path}:{line}: {what}')
    sys.exit(bool(found))


if __name__ == '__main__':
    main()
