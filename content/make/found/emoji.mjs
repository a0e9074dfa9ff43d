// Emoji for table and chat: content/emoji/SET/NAME.webp, 96 px, and for those that move NAME.strip.webp,
// one row of 96 px frames. emoji/strips.tsv tells how to play them, emoji/sets.tsv what a picker shows in which order.
import { emptyFolder, emojiFile, fluent, sharp, table, write, writePicture } from './tools.mjs';

/**
 * Side of the still pictures and of each frame in a strip; whatever plays the strips must step by
 * the same number.
 */
const size = 96;
/**
 * Raising this makes strips shorter but not faster, because readFrames multiplies the frame time
 * by the same number.
 */
const everyFrame = 2; // half of the 24 frames a second still looks smooth at this size
const playingTime = 2500; // ms that an emoji moves at least before it rests

// name in the game, code points, and whether it moves; the order is the order in the picker
const sets = {
    face: table(`
        laugh 1f602 moves
        grin 1f604 moves
        wink 1f609 moves
        cool 1f60e moves
        tongue 1f61c moves
        rolling 1f923 moves
        smirk 1f60f moves
        thinking 1f914 moves
        sweat 1f605 moves
        cry 1f62d moves
        angry 1f620 moves
        steam 1f624 moves
        scream 1f631 moves
        mind-blown 1f92f moves
        sleep 1f634 moves
        eye-roll 1f644 moves
    `),
    hand: table(`
        thumbs-up 1f44d moves
        thumbs-down 1f44e moves
        clap 1f44f moves
        wave 1f44b moves
        pray 1f64f moves
        strong 1f4aa moves
        ok 1f44c moves
        victory 270c moves
        punch 1f44a moves
        hooray 1f64c moves
        luck 1f91e moves
        call-me 1f919 moves
        rock 1f918 moves
        handshake 1f91d moves
    `),
    love: table(`
        heart 2764 moves
        heart-eyes 1f60d moves
        blow-kiss 1f618 moves
        in-love 1f970 moves
        please 1f97a moves
        blush 1f60a moves
        sparkling-heart 1f496 moves
        beating-heart 1f493 moves
        two-hearts 1f495 moves
        broken-heart 1f494 moves
        heart-hands 1faf6 moves
        kiss 1f48b
        rose 1f339
        love-letter 1f48c moves
    `),
    party: table(`
        celebrate 1f973 moves
        popper 1f389 moves
        star-eyes 1f929 moves
        rich 1f911 moves
        fire 1f525 moves
        star 1f31f moves
        hundred 1f4af moves
        crown 1f451
        trophy 1f3c6
        gift 1f381
        balloon 1f388
        fireworks 1f386
        money 1f4b8
        clover 1f340
    `),
    animal: table(`
        monkey 1f648 moves
        cat 1f639 moves
        dog 1f436 moves
        chicken 1f414 moves
        pig 1f437 moves
        tiger 1f42f moves
        panda 1f43c moves
        fox 1f98a moves
        frog 1f438 moves
        chick 1f425 moves
        penguin 1f427 moves
        unicorn 1f984 moves
        turtle 1f422 moves
        poop 1f4a9 moves
    `),
    food: table(`
        beer 1f37b moves
        coffee 2615 moves
        champagne 1f37e moves
        cocktail 1f379 moves
        tea 1f375 moves
        bubble-tea 1f9cb
        cake 1f382 moves
        noodles 1f35c
        rice 1f35a
        pizza 1f355
        fries 1f35f
        ice-cream 1f366
        watermelon 1f349
        mango 1f96d
        corn 1f33d
    `),
};

/** The moving set comes in four packages. */
const moving = (codePoints) => emojiFile([1, 2, 3, 4].map((part) => `fluent-emoji-anim-${part}`), codePoints);

/** The frames that are kept, as raw pixels. */
async function readFrames(file) {
    // The delay comes from the metadata, as the raw pixels read next carry no timing.
    const { pages, delay } = await sharp(file, { animated: true }).metadata();
    // With animated set, sharp stacks all frames into one tall picture. ensureAlpha guarantees
    // four bytes a pixel, which stage and writeStrip count on.
    const { data, info } = await sharp(file, { animated: true }).ensureAlpha().raw().toBuffer({ resolveWithObject: true });
    const bytes = data.length / pages;
    const frames = [];
    // Starts at frame 0 and skips the ones between: of 5 frames, 0, 2 and 4 stay.
    for (let page = 0; page < pages; page += everyFrame) {
        // subarray gives a view into the one big buffer, so no pixels are copied and the frames
        // must not be changed in place.
        frames.push(data.subarray(page * bytes, (page + 1) * bytes));
    }
    // The delay of the first frame stands for all of them. Only the width is returned, so frames
    // have to be square.
    return { frames, edge: info.width, frameTime: delay[0] * everyFrame };
}

/** The smallest square that holds the emoji through all its movement. */
function stage(frames, edge) {
    // Starts inside out, left and top at the far edge and right and bottom at 0, so that the first
    // visible pixel sets all four.
    let [left, top, right, bottom] = [edge, edge, 0, 0];
    for (const frame of frames) {
        // i runs over the alpha bytes, every fourth from 3 on, while pixel counts along and gives
        // x and y.
        for (let i = 3, pixel = 0; i < frame.length; i += 4, pixel++) {
            // Alpha of 8 or less counts as empty, so a faint haze does not widen the square.
            if (frame[i] > 8) {
                const x = pixel % edge, y = Math.floor(pixel / edge);
                left = Math.min(left, x); right = Math.max(right, x);
                top = Math.min(top, y); bottom = Math.max(bottom, y);
            }
        }
    }
    // right - left is one less than the pixels covered, so + 5 leaves 4 px of air. With x from 40
    // to 200 and y from 60 to 180, the side is 160 + 5 = 165.
    const side = Math.min(edge, Math.max(right - left, bottom - top) + 5);
    // Centres the square, then pushes it back inside the frame, since extract fails on an area
    // that reaches beyond it. In an edge of 256, middle 120 and side 165 give 38.
    const inside = (middle) => Math.max(0, Math.min(edge - side, Math.round(middle - side / 2)));
    return { left: inside((left + right) / 2), top: inside((top + bottom) / 2), width: side, height: side };
}

async function writeStrip(address, file) {
    const { frames, edge, frameTime } = await readFrames(file);
    // One crop serves all frames; a crop for each would cancel the movement and make the size
    // jump.
    const crop = stage(frames, edge);
    // Promise.all keeps the order of the frames, so frame 3 lands at x = 288 whichever finishes
    // first. Each is coded as PNG because composite can then read its size from the data.
    const row = await Promise.all(frames.map(async (frame, i) => ({
        input: await sharp(frame, { raw: { width: edge, height: edge, channels: 4 } }).extract(crop).resize(size, size).png().toBuffer(),
        left: i * size,
        top: 0,
    })));
    // WebP allows at most 16383 px a side, so a strip can hold 170 frames of 96 px.
    const strip = sharp({ create: { width: frames.length * size, height: size, channels: 4, background: '#0000' } }).composite(row);
    await writePicture(address, strip, 78);
    // Rounds up to whole rounds: 20 frames of 80 ms last 1600 ms and play twice, 36 last 2880 ms
    // and play once.
    const loops = Math.ceil(playingTime / (frames.length * frameTime));
    return [address, frames.length, frameTime, loops].join('\t');
}

// Has to come before the first picture and both tables, as all of them go into this folder.
emptyFolder('emoji');
const strips = [];
for (const [set, emoji] of Object.entries(sets)) {
    for (const [name, codePoints, moves] of emoji) {
        await writePicture(`emoji/${set}/${name}.webp`, await fluent(codePoints, size));
        if (moves) {
            // Awaited one by one, so the lines of strips.tsv follow the order of the tables above.
            strips.push(await writeStrip(`emoji/${set}/${name}.strip.webp`, moving(codePoints)));
        }
    }
}
write('emoji/sets.tsv', Object.entries(sets).map(([set, emoji]) => `${set}\t${emoji.map(([name]) => name).join(' ')}\n`).join(''));
// Columns are address, number of frames, ms for each frame and loops, as writeStrip joins them.
write('emoji/strips.tsv', strips.join('\n') + '\n');
// flat opens one level only, so this counts rows and not the words in them.
console.log(`${Object.values(sets).flat().length} emoji, ${strips.length} of them move`);
