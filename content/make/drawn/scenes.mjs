// Backgrounds that lie under the interface: calm, dark towards the edges, light where the eye should go.
import { gold, gradient, radial, save, sharp, suit } from './tools.mjs';
import { clamp, cloth, field, mix, noise, paint, ramp, rgb, smooth } from './pixels.mjs';

const W = 1920, H = 1080;
const stage = (body) => `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${W}" height="${H}" viewBox="0 0 1280 720">${body}</svg>`;

/** Suits woven into the cloth. */
const weave = stage(`<defs><pattern id="p" width="120" height="120" patternUnits="userSpaceOnUse" patternTransform="rotate(-12)">
    ${[['S', 30, 30], ['H', 90, 30], ['C', 90, 90], ['D', 30, 90]].map(([s, x, y]) => suit(s, x, y, 34, '#fff')).join('')}</pattern></defs>
    <rect width="1280" height="720" fill="url(#p)"/>`);

/** Light rays from a point, soft, of uneven width. */
const rays = (x, y, cx, cy) => {
    const a = Math.atan2(y - cy, x - cx) + Math.PI;
    return smooth(0.35, 0.9, noise(a * 5.1, 3.5) * 0.6 + noise(a * 11, 9.5) * 0.4);
};

/** Felt with a pool of light; rays and weave are strengths. */
function felt({ colours, at = [640, 310], reach = [820, 560], weaveBy = 16, raysBy = 0, grain = 7, pattern }) {
    const steps = colours.map(rgb);
    return (x, y, out) => {
        const dx = (x - at[0]) / reach[0], dy = (y - at[1]) / reach[1], far = Math.sqrt(dx * dx + dy * dy);
        ramp(steps, far, out);
        const light = 1 - smooth(0.1, 1.1, far);
        const beam = raysBy ? rays(x, y, at[0], at[1]) * raysBy * smooth(0.06, 0.3, far) * (1 - smooth(0.5, 1.15, far)) : 0;
        const relief = weaveBy ? (pattern(x, y) - pattern(x + 1.2, y + 1.6) * 0.6) * weaveBy * smooth(0.15, 0.6, far) : 0;
        const more = cloth(x * 1.1, y * 1.1) * grain * (0.4 + light) + relief + beam;
        for (let k = 0; k < 3; k++) { out[k] += more * (0.35 + out[k] / 190); }
    };
}

/** Distance to a shape like a race track (negative inside), the way its edge faces, and how far round the edge the point lies. */
function track(x, y, shape) {
    const half = shape.halfWidth - shape.radius, px = x - shape.x, py = y - shape.y, arc = Math.PI * shape.radius;
    const qx = Math.abs(px) > half ? px - Math.sign(px) * half : 0, length = Math.hypot(qx, py) || 1e-6;
    const turned = () => (Math.atan2(py * Math.sign(qx), Math.abs(qx)) + Math.PI / 2) * shape.radius;
    const along = qx > 0 ? 2 * half + turned() : qx < 0 ? 4 * half + arc + turned() : py < 0 ? px + half : 3 * half + arc - px;
    return { distance: length - shape.radius, nx: qx / length, ny: py / length, along, round: 4 * half + 2 * arc };
}

/** Noise along the rail that meets itself where the round closes. */
function grain(here, scale, across) {
    const fade = smooth(here.round - 200, here.round, here.along), own = noise(here.along * scale, across);
    return fade > 0 ? mix(own, noise((here.along - here.round) * scale + 256, across), fade) : own;
}

const rail = { x: 640, y: 327, halfWidth: 509, radius: 241 };
const railWidth = 30;
const wood = ['#3d1a0b', '#7c3f1b', '#b3682f', '#d99a55'].map(rgb);
const brass = ['#7a4308', '#d68b1b', '#ffd75a', '#fff6c0'].map(rgb);

/** The card table from above. */
function cardTable(floor, cloths, ornament) {
    const top = felt({ colours: cloths, at: [640, 300], reach: [600, 330], weaveBy: 0, grain: 7 });
    const line = (d, at, width) => clamp(width / 2 + 0.5 - Math.abs(d - at));
    return (x, y, out) => {
        const here = track(x, y, rail), d = here.distance;
        if (d > 0.7) {
            floor(x, y, out);
            const shade = 1 - 0.62 * (1 - smooth(-30, 46, track(x, y - 20, rail).distance));
            for (let k = 0; k < 3; k++) { out[k] *= shade; }
            return;
        }
        const edge = clamp(0.7 - d);
        if (d < -railWidth) {
            top(x, y, out);
            const inner = d + railWidth;
            // the rail throws its shadow down onto the cloth
            const shade = 0.42 + 0.58 * smooth(0, 26, -track(x, y - 9, { ...rail, halfWidth: rail.halfWidth - railWidth, radius: rail.radius - railWidth }).distance);
            const sign = ornament(x, y), relief = (sign - ornament(x + 0.9, y + 1.1)) * 15 + sign * 7;
            for (let k = 0; k < 3; k++) { out[k] = out[k] * shade + relief * (0.4 + out[k] / 200); }
            const inlay = line(inner, -44, 1.6) * 0.55;
            if (inlay > 0) { for (let k = 0; k < 3; k++) { out[k] = mix(out[k], brass[2][k], inlay); } }
            return;
        }
        const across = -d / railWidth, bend = Math.cos(across * Math.PI * 0.86 + 0.1);
        const lift = Math.sqrt(Math.max(0, 1 - bend * bend)), facing = -(here.nx * 0.28 + here.ny * 0.86) * bend;
        const light = clamp(0.38 + facing * 0.42 + lift * 0.22);
        const isBrass = across > 0.84 || across < 0.035;
        if (isBrass) {
            const glint = grain(here, 0.012, 2) * 0.35;
            ramp(brass, 0.3 + facing * 0.35 + glint + (across > 0.84 ? smooth(0.84, 0.92, across) * 0.35 - smooth(0.93, 1, across) * 0.4 : 0), out);
        } else {
            const fibre = grain(here, 0.011, d * 0.42 + grain(here, 0.02, d * 0.1 + 40) * 3), fine = grain(here, 0.07, d * 1.9);
            ramp(wood, light * 0.95 + (fibre - 0.5) * 0.34 + (fine - 0.5) * 0.1, out);
            const shine = Math.pow(clamp(lift * 0.72 + facing * 0.5), 16) * 95;
            const crease = smooth(0.035, 0.07, across) * (1 - smooth(0.79, 0.84, across) * 0.55);
            for (let k = 0; k < 3; k++) { out[k] = (out[k] + shine) * (0.45 + 0.55 * crease); }
        }
        if (edge < 1) {
            const own = [...out];
            floor(x, y, out);
            for (let k = 0; k < 3; k++) { out[k] = mix(out[k] * 0.4, own[k], edge); }
        }
    };
}

/** The sign in the middle of the table: four suits in a laurel of loops. */
const ornament = stage(`<g transform="translate(640 318)" fill="none" stroke="#fff" stroke-width="2.2">
    ${Array.from({ length: 12 }, (_, i) => `<ellipse rx="128" ry="34" transform="rotate(${i * 15})" stroke-opacity=".55" stroke-width="1.5"/>`).join('')}
    <circle r="74" fill="#000" stroke="none"/><circle r="74"/><circle r="67" stroke-width="1.2"/><circle r="136" stroke-width="2.4"/><circle r="143" stroke-width="1"/>
    ${[-1, 1].map((side) => `<g transform="scale(${side} 1)"><path d="M150 0C190 -34 228 -30 268 0C228 30 190 34 150 0Z"/><path d="M176 0C200 -14 222 -14 246 0C222 14 200 14 176 0Z" fill="#fff" fill-opacity=".6"/><circle cx="282" r="4" fill="#fff"/><circle cx="296" r="2.6" fill="#fff"/></g>`).join('')}</g>
    ${[['S', 0, -33, 44], ['H', -33, 2, 38], ['C', 33, 2, 41], ['D', 0, 36, 41]].map(([s, x, y, h]) => suit(s, 640 + x, 318 + y, h, '#fff')).join('')}`);

const random = (seed) => () => { seed = (seed * 16807) % 2147483647; return seed / 2147483647; };

/** Soft discs of light out of focus. */
function bokeh(seed, count, colours, keepClear = 300) {
    const next = random(seed);
    return Array.from({ length: count }, () => {
        const x = next() * 1280, y = next() * 720, r = 6 + next() ** 2 * 46, c = colours[Math.floor(next() * colours.length)];
        const away = Math.hypot((x - 640) / 1.6, y - 340) > keepClear ? 1 : 0.3;
        return `<circle cx="${x}" cy="${y}" r="${r}" fill="${c}" fill-opacity="${(0.05 + next() * 0.1) * away}" stroke="${c}" stroke-opacity="${0.12 * away}" stroke-width="1.2"/>`;
    }).join('');
}

const stars = (seed, count) => {
    const next = random(seed);
    return Array.from({ length: count }, () => {
        const x = next() * 1280, y = next() ** 1.6 * 640, r = 0.5 + next() ** 3 * 1.8;
        return `<circle cx="${x}" cy="${y}" r="${r}" fill="#fff" fill-opacity="${0.25 + next() * 0.6}"/>`;
    }).join('');
};

/** A paper lantern hanging at x, its middle at y. */
function lantern(x, y, k, [light, body, dark], id) {
    const ribs = [-0.72, -0.38, 0, 0.38, 0.72].map((t) => `<path d="M0 -40Q${t * 84} 0 0 40" fill="none" stroke="${dark}" stroke-opacity=".45" stroke-width="1.6"/>`).join('');
    return `<defs>${radial(id, [light, body, dark], 0.42, 0.42, 0.65)}${radial(id + 'g', [[body, 0, 0.5], [body, 1, 0]])}</defs>
        <circle cx="${x}" cy="${y}" r="${k * 120}" fill="url(#${id}g)"/>
        <g transform="translate(${x} ${y}) scale(${k})"><path d="M0 -52V-1000" stroke="${dark}" stroke-width="2"/>
        <ellipse rx="50" ry="40" fill="url(#${id})"/>${ribs}<rect x="-20" y="-47" width="40" height="9" rx="3" fill="url(#au)"/><rect x="-20" y="38" width="40" height="9" rx="3" fill="url(#au)"/>
        <path d="M0 47V62" stroke="#f7a51c" stroke-width="3"/><circle cy="64" r="5" fill="url(#au)"/>${[-7, -3.5, 0, 3.5, 7].map((t) => `<path d="M${t * 0.5} 68Q${t} 86 ${t * 1.1} 104" stroke="${body}" stroke-width="2.4" stroke-linecap="round" fill="none"/>`).join('')}</g>`;
}

/** A flower of five petals. */
const blossom = (x, y, r, turn, kind) => `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${r / 20})">
    ${[0, 72, 144, 216, 288].map((a) => `<path d="M0 0C-13 -6 -12 -21 -3 -20Q0 -17 3 -20C12 -21 13 -6 0 0Z" transform="rotate(${a})" fill="url(#${kind})" stroke="#000" stroke-opacity=".08" stroke-width=".6"/>`).join('')}
    ${Array.from({ length: 10 }, (_, i) => `<g transform="rotate(${i * 36})"><path d="M0 0V${-6 - (i % 2) * 2}" stroke="#b3431b" stroke-width=".7"/><circle cy="${-7 - (i % 2) * 2}" r="1.1" fill="#ffe07a"/></g>`).join('')}<circle r="2.2" fill="#c4541d"/></g>`;

/** A flowering branch that grows from the origin towards the right. */
function branch(seed, kind) {
    const next = random(seed), wood = [], flowers = [];
    const grow = (x, y, angle, length, width) => {
        const bend = angle + (next() - 0.5) * 0.5, ex = x + Math.cos(bend) * length, ey = y + Math.sin(bend) * length;
        wood.push(`<path d="M${x} ${y}Q${(x + ex) / 2 + (next() - 0.5) * 14} ${(y + ey) / 2 + (next() - 0.5) * 14} ${ex} ${ey}" stroke="#4a1d16" stroke-width="${width}" stroke-linecap="round" fill="none"/>`);
        if (width < 7) {
            const many = 1 + Math.floor(next() * 3);
            for (let i = 0; i < many; i++) { flowers.push(blossom(ex + (next() - 0.5) * 34, ey + (next() - 0.5) * 34, 9 + next() * 11, next() * 72, kind)); }
            for (let i = 0; i < 2; i++) { flowers.push(`<circle cx="${x + (ex - x) * next() + 5}" cy="${y + (ey - y) * next() - 4}" r="${3 + next() * 2}" fill="url(#${kind})"/>`); }
        }
        if (width < 2.2) { return; }
        grow(ex, ey, bend + (next() - 0.5) * 0.3, length * 0.84, width * 0.74);
        if (next() < 0.75) { grow(ex, ey, bend + (next() < 0.5 ? -1 : 1) * (0.5 + next() * 0.4), length * 0.66, width * 0.56); }
    };
    grow(0, 0, 0, 92, 12);
    return wood.join('') + flowers.join('');
}

const defs = `<defs>${gradient('au', gold)}${radial('mai', ['#fff3a0', '#ffd02e', '#f29d0b'], 0.5, 0.9, 1)}${radial('dao', ['#ffe3ea', '#ff9ab6', '#f0527f'], 0.5, 0.9, 1)}
    <filter id="far"><feGaussianBlur stdDeviation="1.6"/></filter><filter id="soft"><feGaussianBlur stdDeviation=".5"/></filter></defs>`;

/** Steep islands in the mist, one row of them. */
function islands(seed, y, tall, colour, mist, id) {
    const next = random(seed);
    let d = `M-20 720V${y}`;
    for (let x = -20; x < 1300;) {
        const w = 50 + next() * 110, h = tall * (0.35 + next() * 0.65) * (Math.abs(x + w / 2 - 640) > 300 ? 1 : 0.45), lean = 0.3 + next() * 0.35;
        d += `C${x + w * 0.1} ${y - h * 0.5} ${x + w * (lean - 0.14)} ${y - h} ${x + w * lean} ${y - h}S${x + w * 0.86} ${y - h * 0.55} ${x + w} ${y - next() * 8}`;
        x += w + (next() < 0.4 ? next() * 90 : 0);
        d += `L${x} ${y}`;
    }
    return `<defs><linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="0" y1="${y - tall}" x2="0" y2="${y + 4}">
        <stop offset="0" stop-color="${colour}"/><stop offset="1" stop-color="${mist}"/></linearGradient></defs><path d="${d}V${y}H-20Z" fill="url(#${id})"/>`;
}

/** A full moon with its glow, and its light on the water. */
const moon = (x, y, r) => `<defs>${radial('moon', ['#fffdf0', '#ffeec2', '#f3cf9a'], 0.4, 0.38, 0.7)}${radial('halo', [['#ffe6c0', 0, 0.5], ['#d9a6ff', 0.35, 0.2], ['#a070ff', 1, 0]])}</defs>
    <circle cx="${x}" cy="${y}" r="${r * 4}" fill="url(#halo)"/><circle cx="${x}" cy="${y}" r="${r}" fill="url(#moon)"/>
    <g fill="#d9a877" fill-opacity=".28"><circle cx="${x - r * 0.3}" cy="${y + r * 0.2}" r="${r * 0.2}"/><circle cx="${x + r * 0.35}" cy="${y - r * 0.25}" r="${r * 0.14}"/><circle cx="${x + r * 0.2}" cy="${y + r * 0.5}" r="${r * 0.11}"/></g>
    ${Array.from({ length: 8 }, (_, i) => `<rect x="${x - 46 + i * 3 + (i % 2) * 12}" y="${668 + i * 6}" width="${92 - i * 6 - (i % 2) * 10}" height="2" rx="1" fill="#ffe6c0" fill-opacity="${0.3 - i * 0.025}"/>`).join('')}`;

async function scene(name, shade, overlay = '') {
    const drawn = await paint(W * 2, H * 2, shade).resize(W, H, { kernel: 'cubic' }).png({ compressionLevel: 1 }).toBuffer();
    await save(sharp(drawn).composite([{ input: Buffer.from(stage(defs + overlay)) }]), `scene/${name}.webp`, 95);
}

const pattern = await field(weave, W, H);
const sign = await field(ornament, W, H);
const green = ['#37a873', '#1d8458', '#0e5c41', '#083a2c', '#04211a'];
const room = felt({ colours: ['#14664a', '#0e5540', '#083c2d', '#05291f', '#031a14'], at: [640, 330], reach: [860, 520], pattern });

await scene('lobby', felt({ colours: green, pattern }));
await scene('table', cardTable(room, ['#2bab75', '#1c9263', '#137650', '#0d5c40'], sign));
await scene('splash', felt({ colours: ['#4cc489', '#1f8f60', '#0c5a40', '#06342a', '#021812'], at: [640, 300], reach: [800, 560], raysBy: 26, pattern }), bokeh(11, 46, ['#ffe28a', '#8ff0c0', '#fff']));
await scene('warm', felt({ colours: ['#f2a24a', '#c9642c', '#8d351f', '#541a18', '#2a0b10'], at: [640, 250], reach: [860, 600], raysBy: 16, pattern }), bokeh(5, 34, ['#ffd98a', '#ffb45e']));
await scene('night', felt({ colours: ['#8a55d8', '#5a2fa8', '#351a78', '#1c0e4a', '#0c0628'], at: [640, 320], reach: [840, 560], weaveBy: 0, grain: 2.5, raysBy: 8, pattern }),
    stars(3, 200) 
    + islands(8, 640, 170, '#43268c', '#5330a6', 'i1') + islands(31, 650, 120, '#301872', '#41248c', 'i2') + islands(77, 662, 80, '#1f0d55', '#2c1668', 'i3')
    + '<rect y="661" width="1280" height="60" fill="#190a48"/>' + moon(1060, 132, 40));
await scene('tet', felt({ colours: ['#ef5a3c', '#cf2f2c', '#9f1722', '#680b1a', '#36050f'], at: [640, 300], reach: [840, 580], raysBy: 10, pattern }),
    bokeh(9, 26, ['#ffd98a', '#ff9a6a'])
    + `<g filter="url(#soft)"><g transform="translate(-20 40) rotate(24) scale(.85)">${branch(12, 'mai')}</g><g transform="translate(1300 30) scale(-.85 .85) rotate(24)">${branch(41, 'dao')}</g></g>`
    + `<g filter="url(#soft)">${lantern(112, 214, 0.8, ['#ffe9a0', '#f2442e', '#8d0f16'], 'l1')}${lantern(1176, 250, 0.92, ['#ffe9a0', '#f2442e', '#8d0f16'], 'l2')}</g>`);
