// The pens of the pig farm, in layers with room for a pig between them, and the golden pig.
import { content, gradient, page, save, sharp } from './tools.mjs';

const width = 600, height = 380;
const defs = `<defs>${gradient('wood', ['#f0b673', '#c47a36', '#8a4d1c'])}${gradient('grass', ['#8fdc5a', '#3f9b3a'])}${gradient('mud', ['#8a5a34', '#b98250'])}${gradient('edge', ['#2f7a30', '#1d5526'])}</defs>`;

/** A board with a light upper edge and a dark lower one, turned round its middle. */
const board = (x, y, w, h, turn = 0) => `<g transform="rotate(${turn} ${x + w / 2} ${y + h / 2})">
    <rect x="${x}" y="${y + 4}" width="${w}" height="${h}" rx="9" fill="#5a3212"/>
    <rect x="${x}" y="${y}" width="${w}" height="${h}" rx="9" fill="url(#wood)"/>
    <rect x="${x + 4}" y="${y + 3}" width="${w - 8}" height="5" rx="2.5" fill="#fff" opacity="0.4"/></g>`;

const posts = (places, top, tall, turns = []) => places.map((x, i) => board(x - 15, top, 30, tall, turns[i] ?? 0)).join('');

const ground = `${defs}<ellipse cx="300" cy="264" rx="284" ry="106" fill="url(#edge)"/><ellipse cx="300" cy="252" rx="284" ry="104" fill="url(#grass)"/>
    <ellipse cx="300" cy="256" rx="214" ry="70" fill="#5f3a1d"/><ellipse cx="300" cy="261" rx="210" ry="66" fill="url(#mud)"/>
    ${[[180, 250, 26], [400, 284, 34], [300, 300, 20], [436, 246, 16]].map(([x, y, r]) => `<ellipse cx="${x}" cy="${y}" rx="${r}" ry="${r / 3}" fill="#7a4b28" opacity="0.7"/>`).join('')}
    ${board(96, 150, 408, 22)}${board(96, 192, 408, 22)}${posts([110, 205, 300, 395, 490], 126, 108)}`;
const fence = `${defs}${board(58, 268, 484, 24)}${board(58, 312, 484, 24)}${posts([74, 187, 300, 413, 526], 242, 118)}`;
const broken = `${defs}${board(58, 268, 190, 24, 7)}${board(58, 312, 150, 24, -5)}${board(372, 286, 170, 24, -14)}${board(400, 322, 142, 24, 4)}
    ${board(226, 336, 150, 22, 16)}${posts([74, 187, 413, 526], 242, 118, [0, -9, 12, 0])}`;

for (const [name, body] of Object.entries({ pen: ground, fence, 'fence-broken': broken })) {
    await save(sharp(Buffer.from(page(width, height, body))).resize(width, height), `ui/farm/${name}.webp`, 88);
}

// The pig in gold: its light and dark stay, its colours don't.
const ramp = [[0, [74, 34, 2]], [70, [166, 92, 8]], [130, [240, 166, 22]], [185, [255, 215, 90]], [255, [255, 252, 214]]];
const { data, info } = await sharp(`${content}/object/pig.webp`).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
for (let i = 0; i < data.length; i += 4) {
    // The body is pink: its green tells light from dark best.
    const light = Math.min(255, 0.25 * data[i] + 0.75 * data[i + 1] + 10);
    const k = Math.max(1, ramp.findIndex(([at]) => at >= light));
    const [[from, a], [to, b]] = [ramp[k - 1], ramp[k]];
    for (let c = 0; c < 3; c++) { data[i + c] = a[c] + ((b[c] - a[c]) * (light - from)) / (to - from); }
}

await save(sharp(data, { raw: info }), 'ui/farm/pig-gold.webp', 90);
