// A small fan of the finished cards, for buttons and rules.
import path from 'node:path';
import { content, save, sharp } from './tools.mjs';

const clear = { r: 0, g: 0, b: 0, alpha: 0 };
const hand = [['3S', -22, 6, 58], ['7D', 0, 84, 26], ['KH', 22, 134, 50]];

/**
 * Turning enlarges a picture, so left and top place the corner of the enlarged box, not of the
 * card. Later cards cover earlier ones.
 */
const cards = await Promise.all(hand.map(async ([name, turn, left, top]) => ({
    input: await sharp(path.join(content, `card/half/${name}.webp`)).rotate(turn, { background: clear }).png().toBuffer(), left, top,
})));
/**
 * The fan is rendered to a buffer first, because sharp would otherwise trim and resize before
 * compositing.
 */
const whole = await sharp({ create: { width: 360, height: 330, channels: 4, background: clear } }).composite(cards).png().toBuffer();
await save(sharp(whole).trim().resize(256, 256, { fit: 'contain', background: clear }), 'ui/cards.webp');
