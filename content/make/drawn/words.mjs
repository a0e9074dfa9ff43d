// Words that the game calls out in big letters, in both languages: ui/word/NAME-vn.webp and NAME-en.webp.
import { letterDefs, relief } from './letters.mjs';
import { draw, outline, page } from './tools.mjs';

const words = `
    win         gold    Thắng rồi!      You win!
    lose        silver  Thua mất rồi    You lose
    your-turn   green   Tới lượt bạn    Your turn
`;

/**
 * pad is the free margin on each side of the ink, left for what relief paints beyond the outline.
 */
const pad = 26, size = 120;
for (const line of words.trim().split('\n')) {
    // Only two or more spaces part the columns, so "You win!" stays one text.
    const [name, style, ...texts] = line.trim().split(/\s{2,}/);
    for (const [i, language] of ['vn', 'en'].entries()) {
        const o = outline(texts[i].normalize('NFC'), size, 0.01);
        const width = Math.round(o.width + 2 * pad), height = Math.round(o.height + 2 * pad + 10);
        // Puts the ink's upper left corner at (pad, pad), so the extra 10 of height lies below the
        // letters.
        const letters = `<g transform="translate(${pad - o.x1} ${pad - o.y1})">${relief(o.d, 8, 5, style)}</g>`;
        await draw(page(width, height, letterDefs(style) + letters), [`ui/word/${name}-${language}.webp`, width]);
    }
}
