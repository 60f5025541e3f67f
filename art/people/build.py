"""Builds the models: blender -b --python art/people/build.py -- human pair sights habits arms costumes zombie dog

Costumes can also be named one by one: -- Diver
"""
import os
import sys
import time

here = os.path.dirname(os.path.abspath(__file__))
sys.path.insert(0, here)
sys.dont_write_bytecode = True

import glb  # noqa: E402

CONTENT = os.path.join(here, '..', '..', 'content', 'Models')


def human(folder):
    import clips
    import human as source
    import human_clips
    skeleton, objects = source.build()
    glb.write(os.path.join(folder, 'People', 'Human.glb'), 'Human', skeleton, objects, source.MATERIALS, human_clips.clips(skeleton), source.WARDROBE)
    print('ground speed, m/s:', {name: round(speed, 2) for name, speed in clips.speeds().items()})


def pair(folder):
    """Only clips, for the human's body."""
    import human_clips
    from rig import HUMAN, biped
    skeleton = biped(HUMAN)
    glb.write(os.path.join(folder, 'People', 'HumanPair.glb'), 'HumanPair', skeleton, {}, {}, human_clips.pair_clips(skeleton))


def sights(folder):
    """Only clips, for the human's body."""
    import human_clips
    from rig import HUMAN, biped
    skeleton = biped(HUMAN)
    glb.write(os.path.join(folder, 'People', 'HumanSights.glb'), 'HumanSights', skeleton, {}, {}, [*human_clips.sight_clips(skeleton), human_clips.bowed(skeleton)])


def habits(folder):
    """Only clips, for human and dog."""
    import dog
    import habits as source
    from rig import HUMAN, biped
    skeleton = biped(HUMAN)
    glb.write(os.path.join(folder, 'People', 'HumanHabits.glb'), 'HumanHabits', skeleton, {}, {}, source.human(skeleton))
    skeleton = dog.skeleton()
    glb.write(os.path.join(folder, 'Animals', 'DogHabits.glb'), 'DogHabits', skeleton, {}, {}, source.dog_clips(skeleton))


def arms(folder):
    import arms as source
    import human
    skeleton, objects = source.build()
    glb.write(os.path.join(folder, 'People', 'Arms.glb'), 'Arms', skeleton, objects, human.MATERIALS, source.clips(skeleton), ('Gloves',))


def costumes(folder, names=()):
    import costumes as source
    for name in names or source.COSTUMES:
        skeleton, objects, row = source.build(name)
        glb.write(os.path.join(folder, 'People', f'{name}.glb'), name, skeleton, objects, row['materials'])


def zombie(folder):
    import zombie as source
    skeleton, objects = source.build()
    glb.write(os.path.join(folder, 'People', 'Zombie.glb'), 'Zombie', skeleton, objects, source.MATERIALS, source.clips(skeleton))


def dog(folder):
    import dog as source
    skeleton, objects = source.build()
    glb.write(os.path.join(folder, 'Animals', 'Dog.glb'), 'Dog', skeleton, objects, source.MATERIALS, source.clips(skeleton))


if __name__ == '__main__':
    wanted = sys.argv[sys.argv.index('--') + 1:] if '--' in sys.argv else ['human']
    target = os.environ.get('MODELS', CONTENT)
    for part in ('People', 'Animals'):
        os.makedirs(os.path.join(target, part), exist_ok=True)
    for name in wanted:
        start = time.time()
        if name in globals():
            globals()[name](target)
        else:
            costumes(target, [name])
        print(f'{name}: {time.time() - start:.0f} s')
