// What all drawing scripts share: where files go, text as outlines, suit shapes, SVG to picture.
import fs from 'node:fs';
import path from 'node:path';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';

const here = path.dirname(fileURLToPath(import.meta.url));
export const cache = process.env.VELMORA_ART_CACHE;
export const content = path.resolve(here, '../..');
export const load = createRequire(path.join(cache, 'package.json'));
export const sharp = load('sharp');

const fontFile = path.resolve(content, '../runtime/assets/font/Baloo2_800ExtraBold.ttf');
export const font = load('opentype.js').loadSync(fontFile);

export const gold = ['#fff6c0', '#ffd75a', '#f7a51c', '#b8640a'];
export const ink = { S: '#1a2030', C: '#1a2030', D: '#dc1f2e', H: '#dc1f2e' };

/** Suit shapes in a box of 1000 x 1000 round the origin. */
export const suits = {
    S: 'M0 -500C100 -250 355 -100 355 185A150 150 0 0 1 55 185A10 10 0 0 0 35 185C35 385 85 400 130 500L-130 500C-85 400 -35 385 -35 185A10 10 0 0 0 -55 185A150 150 0 0 1 -355 185C-355 -100 -100 -250 0 -500Z',
    H: 'M0 -300C0 -400 100 -500 200 -500C300 -500 400 -400 400 -250C400 0 0 400 0 500C0 400 -400 0 -400 -250C-400 -400 -300 -500 -200 -500C-100 -500 0 -400 0 -300Z',
    D: 'M-400 0C-350 0 0 -450 0 -500C0 -450 350 0 400 0C350 0 0 450 0 500C0 450 -350 0 -400 0Z',
    C: 'M30 150C35 385 85 400 130 500L-130 500C-85 400 -35 385 -30 150A10 10 0 0 0 -50 150A210 210 0 1 1 -124 -51A10 10 0 0 0 -110 -65A230 230 0 1 1 110 -65A10 10 0 0 0 124 -51A210 210 0 1 1 50 150A10 10 0 0 0 30 150Z',
};

/** A suit sign of the given height, centred on x, y. */
export const suit = (s, x, y, height, fill = ink[s], turn = 0) =>
    `<path d="${suits[s]}" fill="${fill}" transform="translate(${x} ${y}) rotate(${turn}) scale(${height / 1000})"/>`;

/** Outline of a text with its box: left edge at 0, base line at 0. */
export function outline(text, size, spacing = 0) {
    const shape = font.getPath(text, 0, 0, size, { letterSpacing: spacing });
    const box = shape.getBoundingBox();
    return { d: shape.toPathData(2), x1: box.x1, y1: box.y1, x2: box.x2, y2: box.y2, width: box.x2 - box.x1, height: box.y2 - box.y1 };
}

/** Path data of a text whose ink is centred on x, y, squeezed where it is wider than allowed. */
export function centred(text, x, y, size, widest = Infinity) {
    const o = outline(text, size);
    const squeeze = Math.min(1, widest / o.width);
    return `<path transform="translate(${x} ${y}) scale(${squeeze} 1) translate(${-(o.x1 + o.x2) / 2} ${-(o.y1 + o.y2) / 2})" d="${o.d}"/>`;
}

export const gradient = (id, colours, turn = 90) =>
    `<linearGradient id="${id}" gradientTransform="rotate(${turn} .5 .5)">${stops(colours)}</linearGradient>`;

export const radial = (id, colours, cx = 0.5, cy = 0.5, r = 0.5) =>
    `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${stops(colours)}</radialGradient>`;

/** Colours as 'colour' or ['colour', place] or ['colour', place, opacity]. */
function stops(colours) {
    return colours.map((c, i) => {
        const [colour, place = i / (colours.length - 1), opacity = 1] = [c].flat();
        return `<stop offset="${place}" stop-color="${colour}" stop-opacity="${opacity}"/>`;
    }).join('');
}

/** A whole SVG document, drawn at twice its size so that scaling down smooths every edge. */
export const page = (width, height, body, box = `0 0 ${width} ${height}`) =>
    `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${width * 2}" height="${height * 2}" viewBox="${box}">${body}</svg>`;

const embedded = new Map();

/** A finished picture without the air round it, as the address of an SVG image and its width for a height of 1. */
export async function embed(address) {
    if (!embedded.has(address)) {
        const { data, info } = await sharp(path.join(content, `${address}.webp`)).trim({ background: '#0000', threshold: 8 }).png().toBuffer({ resolveWithObject: true });
        embedded.set(address, { data: `data:image/png;base64,${data.toString('base64')}`, ratio: info.width / info.height });
    }
    return embedded.get(address);
}

/** Draws an SVG document and stores it below content/, once for each [address, width]. */
export async function draw(svg, ...places) {
    const whole = await sharp(Buffer.from(svg), { unlimited: true }).png({ compressionLevel: 0 }).toBuffer();
    for (const [address, width] of places) {
        await save(sharp(whole).resize(width, null, { kernel: 'lanczos3' }), address);
    }
}

/** Runs the same work for many things, several at a time. */
export const each = async (things, work) => {
    const rest = [...things];
    await Promise.all([1, 2, 3, 4].map(async () => { while (rest.length) { await work(rest.shift()); } }));
};

export async function save(picture, address, quality = 92) {
    const file = path.join(content, address);
    fs.mkdirSync(path.dirname(file), { recursive: true });
    const coded = file.endsWith('.png') ? picture.png({ compressionLevel: 9 }) : picture.webp({ quality, alphaQuality: 100, smartSubsample: true, effort: 6 });
    await coded.toFile(file);
}
