// Small signs of one colour: content/sign/signs.tsv, a name and the outline on a 24 x 24 field.
// The icon set mixes fills, holes and round strokes. Here each becomes a single even-odd outline,
// so that the game can fill it with any brush and needs to know nothing else about it.
import { load, sharp, table, write } from './tools.mjs';

// name in the game, name in the set (each there ends in "-fill")
const signs = table(`
    # places and tabs
    home home-3
    shop store-2
    chat chat-1
    chat-bubble message-4
    friends group-3
    trophy trophy
    mail mail
    mail-open mail-open
    settings settings-3
    sliders settings-6
    inbox inbox
    profile idcard
    book book-2
    rules book-6
    event celebrate
    club flag-4
    bank bank
    support service
    help lifebuoy

    # saying yes, no and mind you
    check check
    check-circle check-circle
    close close
    close-circle close-circle
    plus add
    plus-circle add-circle
    minus minimize
    minus-circle minus-circle
    warning alert
    info information
    question question

    # things to do
    back arrow-left
    search search-2
    search-none search-none
    zoom-in zoom-in
    zoom-out zoom-out
    trash delete-2
    edit edit-2
    pencil pencil
    copy copy-2
    paste paste
    share share-2
    forward share-forward
    save save-2
    camera camera-2
    image pic
    album photo-album
    video video
    send send-plane
    attachment attachment
    refresh refresh-2
    undo back
    filter filter
    sort sort-descending
    sort-up sort-ascending
    sort-letters az-sort-ascending-letters
    swap transfer-horizontal
    shuffle shuffle
    list list-check
    grid grid
    menu menu
    more more-1
    more-vertical more-2
    link link
    unlink unlink
    external external-link
    download download-2
    upload upload-2
    import file-import
    export file-export
    logout exit
    login enter-door
    power power
    pin pin
    bookmark bookmark
    fullscreen fullscreen
    fullscreen-exit fullscreen-exit
    cursor cursor-2

    # sound and playing
    microphone mic
    microphone-off mic-off
    volume volume
    volume-mute volume-mute
    volume-off volume-off
    music music-2
    headphones headphone
    play play
    pause pause
    stop stop
    next skip-forward
    previous skip-previous
    fast-forward fast-forward
    rewind fast-rewind
    repeat repeat

    # the machine
    wifi wifi
    wifi-off wifi-off
    signal signal
    battery battery
    battery-low battery-1
    battery-half battery-3
    battery-charging battery-charging
    phone phone
    phone-call phone-call
    mobile cellphone
    computer computer
    keyboard keyboard
    server server
    database coin-2
    cloud cloud-2
    code code
    terminal terminal
    bug bug
    tool tool
    hammer hammer
    qr-code qrcode
    fingerprint fingerprint
    brush brush
    palette palette

    # time and place
    clock time
    stopwatch stopwatch
    hourglass sandglass
    calendar calendar
    calendar-check schedule
    history history
    globe globe
    earth earth-2
    language translate-2
    location location
    map map

    # people
    user user-3
    users group
    user-add user-add-2
    user-remove user-remove-2
    user-check user-follow
    user-block user-forbid
    user-search user-search
    user-edit user-edit
    user-star user-star
    user-warning user-warning
    robot robot
    smile emoji
    sad sad
    hand hand
    wave wave-hand
    clap hands-clapping
    like thumb-up-2
    dislike thumb-down-2
    report report
    flag flag-1
    block forbid-circle

    # what a player owns and wins
    gift gift
    coin copper-coin
    gem diamond-2
    ticket ticket
    key key-2
    wallet wallet-4
    money cash
    credit-card bank-card
    piggy pig-money
    red-envelope red-packet
    cart shopping-cart-1
    bag shopping-bag-1
    tag tag
    sale sale
    receipt bill
    box box
    safe safe-box
    vip vip-1
    lantern lantern
    crown vip-2
    star star
    star-half star-half
    heart heart
    heart-broken heart-crack
    fire fire
    lightning lightning
    medal medal
    badge certificate
    rank chart-bar
    chart chart-line
    chart-pie chart-pie-2
    trend-up trending-up
    trend-down trending-down
    laurel laurel-wreath
    magic magic-1
    sparkles sparkles
    bulb bulb
    target target
    aim aiming
    sword sword
    shield shield
    shield-check safe-shield
    gamepad game-2
    rocket rocket
    firework firework
    task task
    clipboard clipboard

    # keeping and showing
    lock lock
    unlock unlock
    eye eye-2
    eye-off eye-close
    bell notification
    bell-off notification-off
    bell-ringing bell-ringing
    megaphone announcement
    folder folder
    document document
    sun sun
    moon moon

    # directions
    arrow-up arrow-up
    arrow-right arrow-right
    arrow-down arrow-down
    arrow-left arrow-left
    arrow-up-right arrow-right-up
    arrow-down-right arrow-right-down
    arrow-down-left arrow-left-down
    arrow-up-left arrow-left-up
    chevron-up up
    chevron-right right
    chevron-down down
    chevron-left left
    chevrons-up arrows-up
    chevrons-right arrows-right
    chevrons-down arrows-down
    chevrons-left arrows-left
`);

// What the set lacks, on the same field and as heavy as the rest
const drawn = {
    'suit-spade': '<path fill="#000" d="M12 1.6C13.4 5.4 21.2 8.7 21.2 13.9A4.7 4.7 0 0 1 13.1 17C13.3 19 14.1 20.6 15.6 21.9H8.4C9.9 20.6 10.7 19 10.9 17A4.7 4.7 0 0 1 2.8 13.9C2.8 8.7 10.6 5.4 12 1.6Z"/>',
    'suit-heart': '<path fill="#000" d="M12 21.6C9.2 17.5 2 14 2 8A5.2 5.2 0 0 1 7.2 2.7C9.4 2.7 11.2 4 12 6C12.8 4 14.6 2.7 16.8 2.7A5.2 5.2 0 0 1 22 8C22 14 14.8 17.5 12 21.6Z"/>',
    'suit-diamond': '<path fill="#000" d="M12 1.6C14 5.4 17 9 20.4 12C17 15 14 18.6 12 22.4C10 18.6 7 15 3.6 12C7 9 10 5.4 12 1.6Z"/>',
    'suit-club': '<path fill="#000" d="M12 2A4.7 4.7 0 0 1 15.9 9.3A4.7 4.7 0 1 1 13.1 16.3C13.3 18.8 14.1 20.6 15.6 21.9H8.4C9.9 20.6 10.7 18.8 10.9 16.3A4.7 4.7 0 1 1 8.1 9.3A4.7 4.7 0 0 1 12 2Z"/>',
    ...wifi(),
    'dice': '<path fill="#000" fill-rule="evenodd" d="M6.5 3H17.5A3.5 3.5 0 0 1 21 6.5V17.5A3.5 3.5 0 0 1 17.5 21H6.5A3.5 3.5 0 0 1 3 17.5V6.5A3.5 3.5 0 0 1 6.5 3Z'
        + [[8, 8], [16, 8], [12, 12], [8, 16], [16, 16]].map(([x, y]) => `M${x - 1.6} ${y}a1.6 1.6 0 1 0 3.2 0a1.6 1.6 0 1 0 -3.2 0Z`).join('') + '"/>',
    'cards': '<path fill="#000" d="M3.1 7.3L6.9 6.2V17.4C6.9 18.6 7.3 19.6 8 20.4L7.3 20.6A2 2 0 0 1 4.8 19.2L1.7 9.8A2 2 0 0 1 3.1 7.3Z"/>'
        + '<path fill="#000" fill-rule="evenodd" d="M11 2.5H19.5A2.5 2.5 0 0 1 22 5V17.5A2.5 2.5 0 0 1 19.5 20H11A2.5 2.5 0 0 1 8.5 17.5V5A2.5 2.5 0 0 1 11 2.5ZM15.25 7C14.3 8.9 13.1 10 11.9 11.25C13.1 12.5 14.3 13.6 15.25 15.5C16.2 13.6 17.4 12.5 18.6 11.25C17.4 10 16.2 8.9 15.25 7Z"/>',
    'chest': '<path fill="#000" d="M6 4H18A4 4 0 0 1 22 8V11H15V10H9V11H2V8A4 4 0 0 1 6 4ZM2 13H9V14.5A1.5 1.5 0 0 0 10.5 16H13.5A1.5 1.5 0 0 0 15 14.5V13H22V18.5A1.5 1.5 0 0 1 20.5 20H3.5A1.5 1.5 0 0 1 2 18.5ZM10.9 11.6H13.1V14.1H10.9Z"/>',
    'puzzle': '<path fill="#000" d="M4.5 7H8.2A2.9 2.9 0 1 1 13.3 7H17A1.5 1.5 0 0 1 18.5 8.5V11.7A2.9 2.9 0 1 1 18.5 16.8V20.5A1.5 1.5 0 0 1 17 22H13.3A2.9 2.9 0 1 0 8.2 22H4.5A1.5 1.5 0 0 1 3 20.5V16.8A2.9 2.9 0 1 0 3 11.7V8.5A1.5 1.5 0 0 1 4.5 7Z"/>',
};

/** One, two or three waves above a dot: how good the link is. */
function wifi() {
    // From the innermost wave to the outermost, each starting with its own absolute M so that they
    // can be strung together in one path. This runs while `drawn` is being built, before `skia`
    // and the other constants below are set, so it must not use them.
    const waves = ['M8.3 15.4a5.2 5.2 0 0 1 7.4 0', 'M5.2 11.8a9.6 9.6 0 0 1 13.6 0', 'M2 8.3a14.1 14.1 0 0 1 20 0'];
    const dot = '<path fill="#000" d="M10 19.2a2 2 0 1 0 4 0a2 2 0 1 0 -4 0Z"/>';
    // The slice grows with the number: wifi-1 takes the first wave, wifi-2 the first two, wifi-3
    // all three. The stroke is left as a stroke here; `outline` turns it into an edge later.
    return Object.fromEntries(waves.map((_, i) => [`wifi-${i + 1}`, dot
        + `<path fill="none" stroke="#000" stroke-width="2.6" stroke-linecap="round" d="${waves.slice(0, i + 1).join('')}"/>`]));
}

/**
 * Skia starts asynchronously. Everything below that touches `skia`, from the two maps on, relies
 * on this wait.
 */
const skia = await load('canvaskit-wasm')();
/**
 * Keyed by the words that SVG uses in stroke-linecap and stroke-linejoin, so that `outline` can
 * look up what it reads from an element.
 */
const caps = { butt: skia.StrokeCap.Butt, round: skia.StrokeCap.Round, square: skia.StrokeCap.Square };
const joins = { miter: skia.StrokeJoin.Miter, round: skia.StrokeJoin.Round, bevel: skia.StrokeJoin.Bevel };

/**
 * The blank before the name matters: without it, asking for `d` would also find the end of
 * `id="..."`. An attribute that is there but empty is returned as it is; only a missing one gives
 * `otherwise`.
 */
const attribute = (element, name, otherwise) =>
    element.match(new RegExp(`\\s${name}="([^"]*)"`))?.[1] ?? otherwise;
/**
 * A missing attribute counts as "none", although SVG itself would fill such a path in black. A
 * drawing therefore has to state its fill or stroke on the path element itself to be seen here.
 */
const isPainted = (element, how) => attribute(element, how, 'none') !== 'none';

/** The path elements that paint something: some signs carry an invisible field as well. */
const paintedPaths = (svg) => [...svg.matchAll(/<path[^>]*>/g)]
    .map(([element]) => element)
    .filter((element) => isPainted(element, 'fill') || isPainted(element, 'stroke'));

/** The drawing's own lines, one after the other: short and exact, but right only where nothing overlaps. */
function joined(svg) {
    // Overlaps are the limit because the result is filled even-odd: an area covered by two paths
    // counts twice and turns into a hole. The caller finds such cases by comparing pictures.
    const paths = paintedPaths(svg);
    // A small m at the very start of path data is absolute, but behind another path it would count
    // from where that one ended: "m4 5" after a path that ends at 10 10 would start at 14 15. The
    // capital keeps it in place.
    return paths.some((element) => isPainted(element, 'stroke'))
        ? ''
        : paths.map((element) => attribute(element, 'd').replace(/^m/, 'M')).join('');
}

/** The edge of all that is painted, computed: for strokes and for shapes that overlap. */
function outline(svg) {
    // Gathers the union of all painted areas, growing with each fill and each stroke. Since a
    // union covers a shared area once, overlapping shapes leave no hole when the result is filled
    // even-odd.
    let whole = skia.Path.MakeFromSVGString('');
    for (const element of paintedPaths(svg)) {
        const line = skia.Path.MakeFromSVGString(attribute(element, 'd'));
        if (isPainted(element, 'fill')) {
            // Works on a copy, so that setting the fill type leaves `line` as it was for the
            // stroke below.
            const fill = line.copy();
            // The rule has to be set before the union, which uses it to decide what is inside.
            // Without the attribute the winding rule applies, as in SVG.
            fill.setFillType(attribute(element, 'fill-rule') === 'evenodd' ? skia.FillType.EvenOdd : skia.FillType.Winding);
            whole = skia.Path.MakeFromOp(whole, fill, skia.PathOp.Union);
        }
        // Not an alternative to the fill: an element can have both, and half of the stroke's width
        // then lies outside the filled shape.
        if (isPainted(element, 'stroke')) {
            // The values used for missing attributes are SVG's own: width 1, butt caps, miter
            // joins. The high precision makes the edges of curved strokes follow the curve more
            // closely.
            const stroke = line.makeStroked({
                width: +attribute(element, 'stroke-width', 1),
                cap: caps[attribute(element, 'stroke-linecap', 'butt')],
                join: joins[attribute(element, 'stroke-linejoin', 'miter')],
                precision: 20,
            });
            whole = skia.Path.MakeFromOp(whole, stroke, skia.PathOp.Union);
        }
    }
    return pathData(whole.toCmds());
}

/** Path data of a Skia path. Its circles are conics, which path data lacks: a cubic is as good at this size. */
function pathData(commands) {
    // Two decimals are a hundredth of a unit on the 24 field. Going back through a number drops
    // idle zeros: 12.50 becomes 12.5 and 3.00 becomes 3.
    const short = (...numbers) => numbers.map((number) => String(+number.toFixed(2))).join(' ');
    let data = '';
    // The point where the last command ended. A conic doesn't carry its own start, so its
    // conversion below depends on this being kept up to date.
    let x = 0, y = 0;
    // The commands are one flat list, each verb followed by its numbers. The loop has no step of
    // its own: reading the verb moves `i` by one and `take` moves it past the numbers, so a wrong
    // count would make the next number be read as a verb.
    for (let i = 0; i < commands.length;) {
        const verb = commands[i++];
        // The first argument is read before `i` is moved: with `i` at 1 and a count of 2 this cuts
        // from 1 to 3 and leaves `i` at 3.
        const take = (count) => commands.slice(i, i += count);
        let points = [];
        switch (verb) {
            // The assignment inside the call keeps the numbers for the update of x and y after the
            // switch; the other plain verbs do the same.
            case skia.MOVE_VERB: data += `M${short(...points = take(2))}`; break;
            case skia.LINE_VERB: data += `L${short(...points = take(2))}`; break;
            case skia.QUAD_VERB: data += `Q${short(...points = take(4))}`; break;
            case skia.CUBIC_VERB: data += `C${short(...points = take(6))}`; break;
            case skia.CONIC_VERB: {
                const [cx, cy, ex, ey, weight] = points = take(5);
                // How far the cubic's two control points lie from the ends towards the conic's
                // one. For a quarter circle the weight is about 0.7071, which gives 0.5523: from
                // 10 0 around 10 10 to 0 10 the controls become 10 5.52 and 5.52 10. With weight 1
                // it is 2/3, which is exact for a parabola.
                const pull = 4 * weight / (3 * (1 + weight));
                data += `C${short(x + pull * (cx - x), y + pull * (cy - y), ex + pull * (cx - ex), ey + pull * (cy - ey), ex, ey)}`;
                // The last of the five numbers is the weight, so the end point is set by hand;
                // otherwise ey and the weight would be taken for it below.
                points = [ex, ey];
                break;
            }
            // Any verb not named above is written as a close and takes no numbers.
            default: data += 'Z';
        }
        // The last two numbers of a command are its end point. A close has none and leaves the
        // point unchanged.
        [x, y] = points.length ? points.slice(-2) : [x, y];
    }
    return data;
}

/** The same sign with a bar across it, for what is switched off. */
function crossedOut(path) {
    // A diagonal from the upper left to the lower right with round ends, made in two widths: a
    // wide one to cut with and a narrow one to show.
    const bar = (width) => skia.Path.MakeFromSVGString('M4 4L20 20').makeStroked({ width, cap: skia.StrokeCap.Round });
    const sign = skia.Path.MakeFromSVGString(path);
    // Path data doesn't say how it is to be filled, and Skia goes by winding unless told
    // otherwise. The outlines are meant for even-odd, so without this the holes of a sign could be
    // closed.
    sign.setFillType(skia.FillType.EvenOdd);
    // Cutting comes first: 6 taken out and 2.2 put back leave a gap of 1.9 on either side of the
    // bar. The other way round, the cut would remove the bar as well.
    const gap = skia.Path.MakeFromOp(sign, bar(6), skia.PathOp.Difference);
    return pathData(skia.Path.MakeFromOp(gap, bar(2.2), skia.PathOp.Union).toCmds());
}

/** The largest difference in coverage between the drawing and its outline, seen at the size of a large button. */
async function difference(svg, path) {
    // At 96 pixels each unit of the field is four pixels wide. Only alpha is kept, one byte for
    // each pixel, so colours play no part in the comparison.
    const seen = (body) => sharp(Buffer.from(`<svg xmlns="http://www.w3.org/2000/svg" width="96" height="96" viewBox="0 0 24 24">${body}</svg>`))
        .extractChannel('alpha').raw().toBuffer();
    // The outline is drawn even-odd, the way it is meant to be filled, while the drawing keeps its
    // own rules and strokes.
    const [a, b] = await Promise.all([seen(svg), seen(`<path fill-rule="evenodd" d="${path}"/>`)]);
    // A maximum, not an average: a single pixel that is off decides, so a small closed hole
    // doesn't vanish among thousands of matching pixels. Equal pictures give 0.
    return a.reduce((most, value, i) => Math.max(most, Math.abs(value - b[i])), 0);
}

const set = load('@iconify-json/mingcute/icons.json').icons;
/**
 * A name that the set lacks fails here, before anything is written. The signs drawn by hand come
 * last, so one with the same name as a sign of the set would replace it in the map.
 */
const drawings = [...signs.map(([name, source]) => [name, set[`${source}-fill`].body]), ...Object.entries(drawn)];
const outlines = new Map();
for (const [name, svg] of drawings) {
    let path = joined(svg);
    // The drawing's own lines are kept only if no pixel is off by more than 4 of 255. Without such
    // lines, or beyond that, the outline is computed instead.
    if (!path || await difference(svg, path) > 4) {
        path = outline(svg);
        const off = await difference(svg, path);
        // Computed edges get more room, since soft pixels along them may differ a little: 100
        // still passes, 101 doesn't. A lost part or a filled hole covers whole pixels and comes
        // near 255. The error ends the script before the table is written, so the earlier file
        // stays.
        if (off > 100) {
            throw new Error(`${name} does not look like its drawing (${off} of 255)`);
        }
    }
    outlines.set(name, path);
}
// Has to follow the loop, as it starts from the finished outline of "music". It isn't compared
// with anything, because no drawing of it exists.
outlines.set('music-off', crossedOut(outlines.get('music')));

/**
 * Sorted by name, so regrouping the table above doesn't change the file. A tab sorts before a
 * hyphen, which puts "mail" ahead of "mail-open".
 */
const lines = [...outlines].map(([name, path]) => `${name}\t${path}\n`).sort();
write('sign/signs.tsv', lines.join(''));
console.log(`${lines.length} signs`);
