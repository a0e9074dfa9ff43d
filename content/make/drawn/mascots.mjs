// The mascot dressed up for portraits: what each skin of skel/avatar wears, its ground, and the still picture that stands for it.
import { content, save, sharp } from './tools.mjs';

const canvas = 384; // of the mascot's parts
const view = { left: 52, top: 5, width: 280, height: 280 }; // the part of it that a portrait shows

/** Name, colours of the ground, what it wears: picture, width, middle and lower edge on the canvas, turn. */
const skins = [
    ['hunter', '#a5ec7c', '#2f9e5a'],
    ['wizard', '#c3aaff', '#5a35c8', 'object/top-hat', 112, 192, 124, -4],
    ['student', '#9be4ff', '#2273d8', 'object/graduation-cap', 142, 198, 126, 0],
    ['blossom', '#d5f6ff', '#45b8c8', 'object/cherry-blossom', 84, 262, 122, 12],
    ['cool', '#ffe28a', '#f08a24', 'object/sunglasses', 150, 192, 176, 0],
    ['king', '#ff9d8a', '#b81f45', 'object/crown', 132, 193, 116, 0],
    ['dressy', '#ffa6e0', '#8a2aa8', 'object/ribbon', 116, 250, 128, 14],
    ['magician', '#8fd8ff', '#3a2f9e', 'object/star-glowing', 104, 192, 122, 0],
];

const part = (name) => `${content}/skel/pig/${name}.webp`;

/** A picture on an empty canvas, standing at x on y. */
async function put(name, width, x, y, turn) {
    const thing = await sharp(`${content}/${name}.webp`).trim({ threshold: 4 }).resize({ width, kernel: 'lanczos3' }).rotate(turn, { background: '#00000000' }).png().toBuffer();
    const size = await sharp(thing).metadata();
    return sharp({ create: { width: canvas, height: canvas, channels: 4, background: '#00000000' } })
        .composite([{ input: thing, left: Math.round(x - size.width / 2), top: Math.round(y - size.height) }]).png().toBuffer();
}

// Brows that sunglasses would cover sit above them.
const rise = 25;
for (const mood of ['sad', 'angry']) {
    const raised = await sharp(part(`brows-${mood}`)).extract({ left: 0, top: rise, width: canvas, height: canvas - rise }).png().toBuffer();
    await save(sharp(raised).extend({ bottom: rise, background: '#00000000' }), `skel/avatar/cool-brows-${mood}.webp`, 90);
}

for (const [name, light, dark, thing, ...place] of skins) {
    const ground = Buffer.from(`<svg width="${view.width}" height="${view.height}"><defs><linearGradient id="g" x2="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${dark}"/></linearGradient></defs><rect width="100%" height="100%" fill="url(#g)"/></svg>`);
    await save(sharp(ground), `skel/avatar/${name}-ground.webp`, 90);
    const worn = thing ? await put(thing, ...place) : part('hat');
    if (thing) {
        await save(sharp(worn), `skel/avatar/${name}.webp`, 90);
    }

    const pig = await sharp(part('body')).composite(['arm-left', 'arm-right', 'head', 'mouth', 'eyes'].map((p) => ({ input: part(p) })).concat([{ input: worn }])).png().toBuffer();
    const cut = await sharp(pig).extract(view).png().toBuffer();
    const whole = await sharp(ground).composite([{ input: cut }]).png().toBuffer();
    await save(sharp(whole).resize(192, 192, { kernel: 'lanczos3' }), `portrait/mascot-${name}.webp`, 90);
}
