// What every card is drawn on, face or back.
import { gradient } from './tools.mjs';

export const W = 300, H = 420;
const edge = 22;

export const paper = `<defs>${gradient('paper', ['#ffffff', '#f1f2f6'])}${gradient('frame', ['#f3c65a', '#c98a1e'])}</defs>
    <rect x=".75" y=".75" width="${W - 1.5}" height="${H - 1.5}" rx="${edge}" fill="url(#paper)" stroke="#aeb3c0" stroke-width="1.5"/>`;

export const sizes = (name) => [[`card/${name}.webp`, W], [`card/half/${name}.webp`, W / 2]];
