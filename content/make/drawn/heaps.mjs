// What the shop sells by the piece, in heaps that grow with the price. ui/NAME/2 is the smallest; one alone is the thing itself.
import { embed, save, sharp } from './tools.mjs';

/** From the back to the front, the things in each row: high enough to fill a square. */
const rows = { 2: [1, 2], 3: [2, 3], 4: [1, 2, 3, 4], 5: [1, 2, 3, 4, 5], 6: [1, 2, 3, 4, 5, 6] };

/** Name, what it is a heap of, how far they lean in degrees, how much of its width and height each leaves of the next, the sizes that are sold. */
const heaps = [['experience', 'ui/currency/experience', 10, 0.68, 0.5, [2, 3, 4, 5, 6]], ['energy', 'ui/currency/energy', 12, 0.66, 0.32, [2, 4]], ['keys', 'object/key', 38, 0.72, 0.36, [2, 3, 4, 5, 6]]];
const tall = 160, size = 1280;

for (const [name, address, lean, across, down, kinds] of heaps) {
    const { data, ratio } = await embed(address);
    const wide = tall * ratio;
    for (const kind of kinds) {
        let count = 0;
        const things = rows[kind].flatMap((many, row) => Array.from({ length: many }, (_, i) => {
            const turn = lean * (((++count * 0.618) % 1) * 2 - 1), x = size / 2 + (i - (many - 1) / 2) * wide * across, y = size / 2 + row * tall * down;
            return `<image href="${data}" x="${-wide / 2}" y="${-tall / 2}" width="${wide}" height="${tall}" filter="url(#lift)" transform="translate(${x} ${y}) rotate(${turn})"/>`;
        }));
        const heap = await sharp(Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="${size}" height="${size}"><defs><filter id="lift" x="-.3" y="-.3" width="1.6" height="1.6">
            <feGaussianBlur in="SourceAlpha" stdDeviation="5"/><feOffset dy="3"/><feComponentTransfer><feFuncA type="linear" slope=".55"/></feComponentTransfer><feMerge><feMergeNode/><feMergeNode in="SourceGraphic"/></feMerge></filter></defs>${things.join('')}</svg>`))
            .trim({ background: '#0000', threshold: 8 }).png().toBuffer();
        await save(sharp(heap).resize(256, 256, { fit: 'contain', background: '#0000', kernel: 'lanczos3' }), `ui/${name}/${kind}.webp`);
    }
}
