"""blender -b --factory-startup -P shoot.py -- FOLDER NAME... : takes the pictures of the named things."""
import os
import sys

sys.path.insert(0, os.path.dirname(os.path.abspath(__file__)))
import studio
from emblems import EMBLEMS
from mascot import MASCOT
from things import THINGS

catalogue = THINGS | EMBLEMS | MASCOT

folder, *names = sys.argv[sys.argv.index('--') + 1:]
if not names:
    print('\n'.join('name ' + name for name in catalogue))
for name in names:
    studio.shoot(os.path.join(folder, name.replace('/', '+') + '.png'), **catalogue[name]())
