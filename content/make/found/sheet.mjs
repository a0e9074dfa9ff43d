// A contact sheet to judge the art by: ./make sheet writes artifacts/sheets/*.png, named by folder.
import fs from 'node:fs';
import path from 'node:path';
import { content, sharp } from './tools.mjs';

const out = path.resolve(content, '../artifacts/sheets');
const felt = '#0f5a3e';
const tile = 104;
const columns = 16;

const label = (text) => `<text x="${tile / 2}" y="${tile - 5}" font-family="sans-serif" font-size="10" fill="#fff" text-anchor="middle">${text}</text>`;
const framed = (body, text) => Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${tile}" height="${tile}">${body}${label(text)}</svg>`);

async function writeSheet(name, tiles) {
    // With no tiles the height below would come out as 0, and a picture needs at least one row of
    // pixels.
    if (!tiles.length) {
        return;
    }
    // Fills row by row: tile 17 has column 1 and row 1, so it lands at left 104, top 104.
    const place = (i) => ({ left: i % columns * tile, top: Math.floor(i / columns) * tile });
    await sharp({ create: { width: columns * tile, height: Math.ceil(tiles.length / columns) * tile, channels: 3, background: felt } })
        .composite(tiles.flatMap((layers, i) => layers.map((input) => ({ input, ...place(i) }))))
        .png().toFile(path.join(out, `${name}.png`));
}

fs.mkdirSync(out, { recursive: true });

const signs = fs.readFileSync(path.join(content, 'sign/signs.tsv'), 'utf8').trim().split('\n').map((line) => line.split('\t'));
// Scaled by 2.5, the 24 field is 60 wide, so a shift of 22 leaves equal margins in 104. It ends at
// 72 from the top, clear of the name.
await writeSheet('sign', signs.map(([name, data]) =>
    [framed(`<path transform="translate(22 12) scale(2.5)" fill="#fff" fill-rule="evenodd" d="${data}"/>`, name)]));

const folders = ['object', 'portrait', 'flag', ...fs.readdirSync(path.join(content, 'emoji'), { withFileTypes: true })
    .filter((entry) => entry.isDirectory()).map((entry) => `emoji/${entry.name}`)];
// The slash of an emoji folder becomes a hyphen, since it would otherwise point to a folder below
// `out` that nothing here creates.
for (const folder of folders) {
    const files = fs.readdirSync(path.join(content, folder)).filter((file) => file.endsWith('.webp') && !file.endsWith('.strip.webp'));
    // The margins bring 88 to the full tile: 8 + 88 + 8 across and 88 + 16 down. Those 16 at the
    // bottom hold the name, which is the second layer and so lies on top.
    await writeSheet(folder.replace('/', '-'), await Promise.all(files.map(async (file) => [
        await sharp(path.join(content, folder, file)).resize(88, 88).extend({ left: 8, right: 8, top: 0, bottom: 16, background: '#0000' }).png().toBuffer(),
        framed('', file.replace('.webp', '')),
    ])));
}
