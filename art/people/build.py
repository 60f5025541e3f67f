"""Builds the models: blender -b --python art/people/build.py -- human arms zombie dog"""
import os
import sys
import time

here = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, here)
sys.dont_write_bytecode = True

import glb  # noqa: E402

CONTENT = os.path.join(here, '..', '..', 'content', 'Models')


def human(folder):
    import human as source
    import clips
    skeleton, objects = source.build()
    glb.write(os.path.join(folder, 'People', 'Human.glb'), 'Human', skeleton, objects, source.MATERIALS, clips.human(skeleton))


if __name__ == '__main__':
    wanted = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ['human']
    target = os.environ.get('MODELS', CONTENT)
    for part in ('People', 'Animals'):
        os.makedirs(os.path.join(target, part), exist_ok=True)
    for name in wanted:
        start = time.time()
        globals()[name](target)
        print(f'{name}: {time.time() - start:.0f} s')
