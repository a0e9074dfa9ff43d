// The room that all scenes share: cloth, the card table from above, and what hangs and blooms there.
import { gold, gradient, radial, save, sharp, suit } from './tools.mjs';
import { clamp, cloth, mix, noise, paint, ramp, rgb, smooth } from './pixels.mjs';

/**
 * Size of the finished picture in pixels. Positions are given in units of 1280 by 720, so one unit
 * is 1.5 pixels; both numbers must keep that 16:9 shape.
 */
export const W = 1920, H = 1080;
export const stage = (body) => `<svg xmlns="http://www.w3.org/2000/svg" xmlns:xlink="http://www.w3.org/1999/xlink" width="${W}" height="${H}" viewBox="0 0 1280 720">${body}</svg>`;

/** Suits woven into the cloth. */
export const weave = stage(`<defs><pattern id="p" width="120" height="120" patternUnits="userSpaceOnUse" patternTransform="rotate(-12)">
    ${[['S', 30, 30], ['H', 90, 30], ['C', 90, 90], ['D', 30, 90]].map(([s, x, y]) => suit(s, x, y, 34, '#fff')).join('')}</pattern></defs>
    <rect width="1280" height="720" fill="url(#p)"/>`);

/** Light rays from a point, soft, of uneven width. */
const rays = (x, y, cx, cy) => {
    // Adding π turns the range of atan2 into 0 to 2π. Brightness depends on the angle alone, which
    // stretches a spot of noise into a ray.
    const a = Math.atan2(y - cy, x - cx) + Math.PI;
    return smooth(0.35, 0.9, noise(a * 5.1, 3.5) * 0.6 + noise(a * 11, 9.5) * 0.4);
};

/** Felt with a pool of light; rays and weave are strengths. */
export function felt({ colours, at = [640, 310], reach = [820, 560], weaveBy = 16, raysBy = 0, grain = 7, pattern }) {
    const steps = colours.map(rgb);
    return (x, y, out) => {
        // Distance measured in an ellipse: 0 at the centre of the light, 1 where the half-axes in
        // reach end. With the defaults, x = 1050 on the centre's height gives 410 / 820 = 0.5.
        const dx = (x - at[0]) / reach[0], dy = (y - at[1]) / reach[1], far = Math.sqrt(dx * dx + dy * dy);
        ramp(steps, far, out);
        const light = 1 - smooth(0.1, 1.1, far);
        // Rays fade in between 0.06 and 0.3, so they don't crowd together at their source, and
        // fade out again towards the edge.
        const beam = raysBy ? rays(x, y, at[0], at[1]) * raysBy * smooth(0.06, 0.3, far) * (1 - smooth(0.5, 1.15, far)) : 0;
        // Subtracting the pattern a little further down and right makes its edges look raised.
        // With weaveBy at 0 the pattern isn't called, so cardTable can leave it out.
        const relief = weaveBy ? (pattern(x, y) - pattern(x + 1.2, y + 1.6) * 0.6) * weaveBy * smooth(0.15, 0.6, far) : 0;
        const more = cloth(x * 1.1, y * 1.1) * grain * (0.4 + light) + relief + beam;
        // Bright channels take more of the change than dark ones, which keeps the hue: a channel
        // at 190 gets 1.35 times the amount, one at 0 gets 0.35.
        for (let k = 0; k < 3; k++) { out[k] += more * (0.35 + out[k] / 190); }
    };
}

/** Distance to a shape like a race track (negative inside), the way its edge faces, and how far round the edge the point lies. */
function track(x, y, shape) {
    const half = shape.halfWidth - shape.radius, px = x - shape.x, py = y - shape.y, arc = Math.PI * shape.radius;
    // The shape is all points at one radius from a level line of length 2 * half. qx is how far a
    // point lies beyond an end of that line, 0 beside the straight parts; the tiny fallback avoids
    // dividing by zero on the line itself.
    const qx = Math.abs(px) > half ? px - Math.sign(px) * half : 0, length = Math.hypot(qx, py) || 1e-6;
    const turned = () => (Math.atan2(py * Math.sign(qx), Math.abs(qx)) + Math.PI / 2) * shape.radius;
    // Counted clockwise from the left end of the top straight. For the rail, half is 268 and an
    // arc is about 757, so the top runs from 0 to 536, the right end to 1293, the bottom to 1829
    // and the left end to 2586, which is round.
    const along = qx > 0 ? 2 * half + turned() : qx < 0 ? 4 * half + arc + turned() : py < 0 ? px + half : 3 * half + arc - px;
    return { distance: length - shape.radius, nx: qx / length, ny: py / length, along, round: 4 * half + 2 * arc };
}

/** Noise along the rail that meets itself where the round closes. */
function grain(here, scale, across) {
    // Over the last 200 units the noise gives way to a second sample that arrives at 256 when the
    // round closes. The join therefore rests on noise having the same value at 256 as at 0.
    const fade = smooth(here.round - 200, here.round, here.along), own = noise(here.along * scale, across);
    return fade > 0 ? mix(own, noise((here.along - here.round) * scale + 256, across), fade) : own;
}

const rail = { x: 640, y: 327, halfWidth: 509, radius: 241 };
/**
 * Measured inwards from the outer edge that rail describes, so the rail covers distances from 0
 * down to -30.
 */
const railWidth = 30;

/** What the rail is made of: its colours from the shade to the light, those of the metal along its edges, and how far apart the joints of bamboo lie. */
export const rails = {
    oak: { wood: ['#3d1a0b', '#7c3f1b', '#b3682f', '#d99a55'].map(rgb), metal: ['#7a4308', '#d68b1b', '#ffd75a', '#fff6c0'].map(rgb) },
    bamboo: { wood: ['#5d6b1c', '#a3a83a', '#d6ca66', '#f7efae'].map(rgb), metal: ['#5b4410', '#a5842c', '#e0c163', '#fff4c4'].map(rgb), joints: 118 },
    driftwood: { wood: ['#4c4a4e', '#8d8a8a', '#c4beb6', '#f1ece2'].map(rgb), metal: ['#3d5166', '#8fa9c2', '#d5e4f2', '#ffffff'].map(rgb) },
    rosewood: { wood: ['#25070c', '#561420', '#8a2a34', '#c55f5b'].map(rgb), metal: ['#7a4308', '#d68b1b', '#ffd75a', '#fff6c0'].map(rgb) },
    lacquer: { wood: ['#3a0306', '#8e0d12', '#cf2a22', '#ff7a58'].map(rgb), metal: ['#7a4308', '#d68b1b', '#ffd75a', '#fff6c0'].map(rgb) },
    ivory: { wood: ['#8e6a70', '#cfa9a8', '#f0d8d2', '#fff8f2'].map(rgb), metal: ['#8c4a4a', '#d98d84', '#ffc8b8', '#fff2ea'].map(rgb) },
    ebony: { wood: ['#0b0a14', '#24223a', '#444066', '#8d86bc'].map(rgb), metal: ['#4b4f78', '#9aa0cf', '#d9defc', '#ffffff'].map(rgb) },
    bronze: { wood: ['#1d120a', '#47301c', '#7a5a34', '#bf9a62'].map(rgb), metal: ['#5b3a10', '#b07c2a', '#e8bf6a', '#fff0c4'].map(rgb) },
};

/** The card table from above. */
export function cardTable(floor, cloths, ornament, { wood, metal, joints } = rails.oak) {
    const top = felt({ colours: cloths, at: [640, 300], reach: [600, 330], weaveBy: 0, grain: 7 });
    // Strength of a line with soft edges: a width of 1.6 is full within 0.3 of its middle and gone
    // at 1.3.
    const line = (d, at, width) => clamp(width / 2 + 0.5 - Math.abs(d - at));
    return (x, y, out) => {
        const here = track(x, y, rail), d = here.distance;
        if (d > 0.7) {
            floor(x, y, out);
            // Measuring from 20 units higher moves the shadow 20 units down the floor. It darkens
            // to 0.38 close to the table and is gone at a distance of 46.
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
            // The shifted second sample embosses the ornament, and the last term lifts its whole
            // surface. A sign of 1 beside a 0 gives 15 + 7 = 22, the opposite edge -15.
            const sign = ornament(x, y), relief = (sign - ornament(x + 0.9, y + 1.1)) * 15 + sign * 7;
            for (let k = 0; k < 3; k++) { out[k] = out[k] * shade + relief * (0.4 + out[k] / 200); }
            const inlay = line(inner, -44, 1.6) * 0.55;
            if (inlay > 0) { for (let k = 0; k < 3; k++) { out[k] = mix(out[k], metal[2][k], inlay); } }
            return;
        }
        // across runs from 0 at the outer edge to 1 at the inner one. bend goes from nearly 1 to
        // nearly -1 along it, passing 0 at about 0.54, the crest of the rounded rail.
        const across = -d / railWidth, bend = Math.cos(across * Math.PI * 0.86 + 0.1);
        // The light comes from above the picture, where ny is negative: at the top the outer slope
        // is lit, at the bottom the inner one. The maximum keeps rounding from putting a negative
        // number under the root.
        const lift = Math.sqrt(Math.max(0, 1 - bend * bend)), facing = -(here.nx * 0.28 + here.ny * 0.86) * bend;
        const light = clamp(0.38 + facing * 0.42 + lift * 0.22);
        // Metal covers the inner 4.8 units and the outer 1 or so. across is slightly negative in
        // the soft outer edge, and that counts as metal too.
        const isMetal = across > 0.84 || across < 0.035;
        if (isMetal) {
            const glint = grain(here, 0.012, 2) * 0.35;
            ramp(metal, 0.3 + facing * 0.35 + glint + (across > 0.84 ? smooth(0.84, 0.92, across) * 0.35 - smooth(0.93, 1, across) * 0.4 : 0), out);
        } else {
            // The noise changes far more slowly along the rail than across it, so it forms long
            // fibres; the inner noise bends them.
            const fibre = grain(here, 0.011, d * 0.42 + grain(here, 0.02, d * 0.1 + 40) * 3), fine = grain(here, 0.07, d * 1.9);
            ramp(wood, light * 0.95 + (fibre - 0.5) * 0.34 + (fine - 0.5) * 0.1, out);
            const shine = Math.pow(clamp(lift * 0.72 + facing * 0.5), 16) * 95;
            // The spacing is stretched to fit a whole number of joints: 2586 / 118 is rounded to
            // 22, which gives steps of about 117.6 and no cut-off piece where the round closes.
            if (joints) {
                // each joint is a ridge with a dark line beside it
                const step = here.round / Math.round(here.round / joints), off = (here.along % step) - step / 2;
                const ridge = 1 - smooth(1.5, 6, Math.abs(off)), seam = 1 - smooth(0.4, 1.8, Math.abs(off - 5.5));
                for (let k = 0; k < 3; k++) { out[k] = out[k] * (1 - seam * 0.55) + ridge * 26; }
            }
            const crease = smooth(0.035, 0.07, across) * (1 - smooth(0.79, 0.84, across) * 0.55);
            for (let k = 0; k < 3; k++) { out[k] = (out[k] + shine) * (0.45 + 0.55 * crease); }
        }
        // Between distances -0.3 and 0.7 rail and floor are blended. floor writes into out, so the
        // rail's colour has to be copied first.
        if (edge < 1) {
            const own = [...out];
            floor(x, y, out);
            for (let k = 0; k < 3; k++) { out[k] = mix(out[k] * 0.4, own[k], edge); }
        }
    };
}

/** A paper lantern hanging at x, its middle at y, on a cord of that length. */
export function lantern(x, y, k, [light, body, dark], id, cord = 948) {
    const ribs = [-0.72, -0.38, 0, 0.38, 0.72].map((t) => `<path d="M0 -40Q${t * 84} 0 0 40" fill="none" stroke="${dark}" stroke-opacity=".45" stroke-width="1.6"/>`).join('');
    // The glow takes the id with a g added, so ids must differ between lanterns in one picture.
    // The gradient au comes from the defs that scene puts in front.
    return `<defs>${radial(id, [light, body, dark], 0.42, 0.42, 0.65)}${radial(id + 'g', [[body, 0, 0.5], [body, 1, 0]])}</defs>
        <circle cx="${x}" cy="${y}" r="${k * 120}" fill="url(#${id}g)"/>
        <g transform="translate(${x} ${y}) scale(${k})"><path d="M0 -52V${-52 - cord}" stroke="${dark}" stroke-width="2"/>
        <ellipse rx="50" ry="40" fill="url(#${id})"/>${ribs}<rect x="-20" y="-47" width="40" height="9" rx="3" fill="url(#au)"/><rect x="-20" y="38" width="40" height="9" rx="3" fill="url(#au)"/>
        <path d="M0 47V62" stroke="#f7a51c" stroke-width="3"/><circle cy="64" r="5" fill="url(#au)"/>${[-7, -3.5, 0, 3.5, 7].map((t) => `<path d="M${t * 0.5} 68Q${t} 86 ${t * 1.1} 104" stroke="${body}" stroke-width="2.4" stroke-linecap="round" fill="none"/>`).join('')}</g>`;
}

/** A flower of five petals. */
export const blossom = (x, y, r, turn, kind) => `<g transform="translate(${x} ${y}) rotate(${turn}) scale(${r / 20})">
    ${[0, 72, 144, 216, 288].map((a) => `<path d="M0 0C-13 -6 -12 -21 -3 -20Q0 -17 3 -20C12 -21 13 -6 0 0Z" transform="rotate(${a})" fill="url(#${kind})" stroke="#000" stroke-opacity=".08" stroke-width=".6"/>`).join('')}
    ${Array.from({ length: 10 }, (_, i) => `<g transform="rotate(${i * 36})"><path d="M0 0V${-6 - (i % 2) * 2}" stroke="#b3431b" stroke-width=".7"/><circle cy="${-7 - (i % 2) * 2}" r="1.1" fill="#ffe07a"/></g>`).join('')}<circle r="2.2" fill="#c4541d"/></g>`;

const defs = `<defs>${gradient('au', gold)}${radial('mai', ['#fff3a0', '#ffd02e', '#f29d0b'], 0.5, 0.9, 1)}${radial('dao', ['#ffe3ea', '#ff9ab6', '#f0527f'], 0.5, 0.9, 1)}
    <filter id="far"><feGaussianBlur stdDeviation="1.6"/></filter><filter id="soft"><feGaussianBlur stdDeviation=".5"/></filter></defs>`;

export async function scene(name, shade, overlay = '') {
    // Painted at twice the width and height and then shrunk, so that four samples make one pixel
    // and fine edges come out smooth.
    const drawn = await paint(W * 2, H * 2, shade).resize(W, H, { kernel: 'cubic' }).png({ compressionLevel: 1 }).toBuffer();
    await save(sharp(drawn).composite([{ input: Buffer.from(stage(defs + overlay)) }]), `scene/${name}.webp`, 95);
}
