// What all scripts of this folder share: where things are, the packages, and a few picture helpers.
import fs from 'node:fs';
import path from 'node:path';
import { createRequire } from 'node:module';
import { fileURLToPath } from 'node:url';

const cache = process.env.VELMORA_ART_CACHE;
if (!cache) {
    throw new Error('Start this through ./make, which installs the packages first.');
}

export const content = path.resolve(path.dirname(fileURLToPath(import.meta.url)), '../..');

/** Packages live outside the project, so they are asked for by hand. */
export const load = createRequire(path.join(cache, 'package.json'));
export const packageFile = (name) => path.join(cache, 'node_modules', name);

export const sharp = load('sharp');

/** Turns "name source" lines into pairs; empty lines and lines that start with # only order the table. */
export const table = (text) => text.split('\n')
    .map((line) => line.trim())
    .filter((line) => line && !line.startsWith('#'))
    .map((line) => line.split(/\s+/));

/** Empties a folder below content/, so that what left the table leaves the game too; what another script makes there stays. */
export function emptyFolder(address, others = /^$/) {
    const folder = path.join(content, address);
    fs.mkdirSync(folder, { recursive: true });
    for (const name of fs.readdirSync(folder).filter((name) => !others.test(name))) {
        fs.rmSync(path.join(folder, name), { recursive: true });
    }
}

export function write(address, data) {
    const file = path.join(content, address);
    fs.mkdirSync(path.dirname(file), { recursive: true });
    fs.writeFileSync(file, data);
}

/** Writes a picture as WebP: good colours, and exact edges where it is see-through. */
export const writePicture = async (address, picture, quality = 88) =>
    write(address, await picture.webp({ quality, alphaQuality: 95, effort: 6, smartSubsample: true }).toBuffer());

export const fromSvg = (svg, size) =>
    sharp(Buffer.from(svg), { density: 72 * 4 }).resize(size, size, { kernel: 'lanczos3' });

/** The file of an emoji; some names end in the mark for "as a picture". */
export function emojiFile(packages, codePoints) {
    const file = packages
        .flatMap((name) => ['', '-fe0f'].map((mark) => packageFile(`@lobehub/${name}/assets/${codePoints}${mark}.webp`)))
        .find(fs.existsSync);
    if (!file) {
        throw new Error(`No emoji ${codePoints}`);
    }
    return file;
}

/** A thing of the Fluent set, trimmed and centred, so that it fills a square of that size but for a thin edge. */
export async function fluent(codePoints, size) {
    const edge = Math.round(size / 32);
    const trimmed = await sharp(emojiFile(['fluent-emoji-3d'], codePoints)).trim({ background: '#0000', threshold: 1 }).toBuffer();
    return sharp(trimmed)
        .resize(size - 2 * edge, size - 2 * edge, { fit: 'contain', background: '#0000', kernel: 'lanczos3' })
        .extend({ top: edge, bottom: edge, left: edge, right: edge, background: '#0000' });
}
