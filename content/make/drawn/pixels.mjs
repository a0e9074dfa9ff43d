// Pictures worked out pixel by pixel, for what gradients alone can't give: cloth, wood, light on a curved edge.
import { sharp } from './tools.mjs';

const size = 256;
const table = new Float32Array(size * size);
let seed = 7;
for (let i = 0; i < table.length; i++) {
    seed = (seed * 1103515245 + 12345) & 0x7fffffff;
    table[i] = (seed >> 8) / 0x7fffff;
}

/** Smooth noise between 0 and 1, one unit from bump to bump. */
export function noise(x, y) {
    const x0 = Math.floor(x), y0 = Math.floor(y);
    const fx = x - x0, fy = y - y0, u = fx * fx * (3 - 2 * fx), v = fy * fy * (3 - 2 * fy);
    const left = x0 & 255, right = (x0 + 1) & 255, up = (y0 & 255) * size, down = ((y0 + 1) & 255) * size;
    const a = table[up + left], b = table[up + right], c = table[down + left], d = table[down + right];
    return a + (b - a) * u + (c - a) * v + (a - b - c + d) * u * v;
}

export const mix = (a, b, t) => a + (b - a) * t;
export const clamp = (v) => (v < 0 ? 0 : v > 1 ? 1 : v);
export const smooth = (from, to, v) => { const t = clamp((v - from) / (to - from)); return t * t * (3 - 2 * t); };
export const rgb = (hex) => [1, 3, 5].map((i) => parseInt(hex.slice(i, i + 2), 16));

/** The colour at t of evenly spread colours, written into out. */
export function ramp(colours, t, out) {
    const p = clamp(t) * (colours.length - 1), i = Math.min(colours.length - 2, Math.floor(p)), f = p - i;
    for (let k = 0; k < 3; k++) { out[k] = mix(colours[i][k], colours[i + 1][k], f); }
}

/** Short fibres in every direction, about -1 to 1. */
export const cloth = (x, y) => noise(x * 1.9 + y * 0.3, y * 0.55) + noise(y * 1.9 - x * 0.3, x * 0.55) + noise(x * 0.8, y * 0.8) * 0.6 - 1.3;

/** Calls shade(x, y, colour) for each pixel, x and y in units of the 1280 x 720 stage; the rounding is scattered so that soft light shows no steps. */
export function paint(width, height, shade) {
    const data = Buffer.alloc(width * height * 3), colour = [0, 0, 0], unit = 1280 / width;
    for (let y = 0, i = 0; y < height; y++) {
        for (let x = 0; x < width; x++) {
            shade((x + 0.5) * unit, (y + 0.5) * unit, colour);
            const scatter = table[(x * 7 + y * 131) & 65535];
            for (let k = 0; k < 3; k++, i++) { data[i] = Math.max(0, Math.min(255, colour[k] + scatter)); }
        }
    }
    return sharp(data, { raw: { width, height, channels: 3 } });
}

/** An SVG document as a field of brightness (0 to 1) that can be read at stage coordinates. */
export async function field(svg, width, height) {
    const data = await sharp(Buffer.from(svg)).resize(width, height).flatten({ background: '#000' }).greyscale().raw().toBuffer();
    const step = data.length / (width * height), scale = width / 1280;
    return (x, y) => {
        const px = Math.min(width - 1, Math.max(0, Math.floor(x * scale))), py = Math.min(height - 1, Math.max(0, Math.floor(y * scale)));
        return data[(py * width + px) * step] / 255;
    };
}
