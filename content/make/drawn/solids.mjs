// Solid things, photographed by Blender (see solid/) and brought to their final size here.
// node solids.mjs [part of a name] ...
import { execFile } from 'node:child_process';
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { each, font, load, save, sharp } from './tools.mjs';

const run = promisify(execFile);
const script = path.join(path.dirname(fileURLToPath(import.meta.url)), 'solid/shoot.py');
const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'solids-'));
const env = { ...process.env, ART_LETTERS: path.join(folder, 'letters.json') };
const blender = (...names) => run('blender', ['-b', '--factory-startup', '--python-exit-code', '1', '-P', script, '--', folder, ...names], { env, maxBuffer: 1 << 28 });

/** The font's letters are made of strokes that overlap; Blender needs plain outlines. */
function letters() {
    const paper = load('paper/dist/paper-core');
    paper.setup(new paper.Size(100, 100));
    const plain = (c) => {
        const shape = new paper.CompoundPath(font.getPath(c, 0, 0, 100).toPathData(3));
        shape.fillRule = 'nonzero';
        shape.children.forEach((stroke, i) => stroke.scale(1 + i * 0.004)); // edges that lie exactly on one another would be lost
        const whole = shape.unite(), { x, y, width } = whole.bounds;
        whole.translate(new paper.Point(-x, 0));
        return { path: whole.pathData, advance: width, height: -y };
    };
    return Object.fromEntries([...'VIP0123456789'].map((c) => [c, plain(c)]));
}

const hole = Buffer.from('<svg width="256" height="256"><circle cx="128" cy="128" r="88"/></svg>');

/** What keeps its place in the picture: frames, and what lies or stands in the same spot in several pictures. */
const fixed = (name) => /frame|chest|chip|coin$|spin|skel/.test(name);

async function finish(name) {
    const shot = path.join(folder, name.replaceAll('/', '+') + '.png');
    const { width, height } = await sharp(shot).metadata();
    let picture = sharp(shot);
    if (fixed(name)) {
        picture = picture.resize(width / 2, height / 2, { kernel: 'lanczos3' });
    } else {
        const inner = await sharp(shot).trim({ background: '#00000000', threshold: 4 }).resize(250, 250, { fit: 'contain', background: '#00000000', kernel: 'lanczos3' }).png().toBuffer();
        picture = sharp(inner).extend({ top: 3, bottom: 3, left: 3, right: 3, background: '#00000000' });
    }
    if (name.includes('/frame/')) {
        picture = sharp(await picture.png().toBuffer()).composite([{ input: hole, blend: 'dest-out' }]);
    }
    await save(picture, name + '.webp', 90);
}

fs.writeFileSync(env.ART_LETTERS, JSON.stringify(letters()));
const wanted = process.argv.slice(2);
const all = (await blender()).stdout.split('\n').filter((line) => line.startsWith('name ')).map((line) => line.slice(5));
const names = all.filter((name) => !wanted.length || wanted.some((part) => name.includes(part)));
const groups = Array.from({ length: Math.ceil(names.length / 4) }, (_, i) => names.slice(i * 4, i * 4 + 4));
await each(groups, async (group) => {
    await blender(...group);
    for (const name of group) { await finish(name); }
});
fs.rmSync(folder, { recursive: true });
