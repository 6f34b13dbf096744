/*
 * Builds the markup of shared interface controls as strings, from a compact name that carries the
 * control and its variants. The lookup at the end splits the name, picks a builder from the table
 * and passes the remaining pieces as positional arguments. Text buttons go through one helper,
 * which combines look, size and selection mode. The other builders return mostly fixed markup and
 * refer to one another by name, as the slider does with its grip. Nothing is cached or changed
 * between calls, so equal names give equal markup.
 */
import { buttonSounds, buttonTextColors } from './skin.ts';

/** Sizes of buttons: width, height, font size. */
const buttonSizes: Record<string, [number, number, number]> = { s: [140, 72, 24], m: [200, 76, 26], l: [300, 88, 30] };

/**
 * The page names matter: attributes such as `src.button="down:tab_on"` refer to them, so renaming
 * a page here means changing those attributes in the controls that use this text.
 */
const state = 'controllers="button:up,down,disabled"';
/** Turns outlines and pictures of a disabled button gray. They would keep their colour otherwise. */
const gray = 'gray.button="disabled:true"';

/** A button with a text. With a `mode` (check or radio), it is pale until it is selected. */
function wordButton(beside: string, look = 'gold', size = 'm', mode = '', icon = ''): string {
  // A size that is not a key of `buttonSizes` throws here, because undefined can't be
  // destructured. For `l` the result is 300 by 88 with font size 30. The look `claim` has no text
  // colour of its own and borrows the one of `gold`.
  const [w, h, letters] = buttonSizes[size]!, isClaim = look === 'claim', ink = buttonTextColors[isClaim ? 'gold' : look];
  // Only looks such as `blue` or `red` without a mode get an outline: `blue` gives `blueDark 4`,
  // which turns gray when disabled.
  const outline = mode || isClaim || look === 'gold' || look === 'plain' ? '' : `stroke="${look}Dark 4" ${gray}`;
  // A claim button stacks two pictures, and the controller `turn` shows one of them. With a mode,
  // the plain picture is the base and the look's own picture replaces it on page `down`. An empty
  // `mode` makes the `&&` yield an empty text, so nothing stray lands in the markup.
  const face = isClaim ? '<img src="btn_gold" fill="0" show="turn:first"/><img src="btn_plain" fill="0" show="turn:later"/>' : `<img src="btn_${mode ? 'plain' : look}" fill="0" ${mode && `src.button="down:btn_${look}"`}/>`;
  // The text colour follows the picture: a claim button changes to the plain colour on page
  // `later`, and a button with a mode stays `soft` until `down`.
  const tint = isClaim ? `color="${ink}" color.turn="later:${buttonTextColors.plain}" color.button="disabled:white"` : mode ? `color="soft" color.button="down:${ink}; disabled:white"` : `color="${ink}" color.button="disabled:white"`;
  // The controller `turn` is declared only for claim buttons, the only ones whose attributes refer
  // to it. The `icon` argument arrives as an unclosed tag, because the template still appends the
  // colour or gray attributes and then closes it.
  return `<button size="${w}x${h}" ${mode ? `mode="${mode}"` : look === 'gold' || isClaim ? `sound="${buttonSounds.gold}"` : ''} controllers="button:up,down,disabled${isClaim ? '; turn:first,later' : ''}">
      ${face}
      ${icon && `${icon} ${mode ? tint : gray}/>`}
      <text name="title" ${beside} top="4" bottom="11" size="${letters}" bold="true" align="center" fit="shrink" ${outline} ${tint}/>
    </button>`;
}

/**
 * The shared controls, written like any component. A name such as `btn_gold_m` means the control `btn` in the variant `gold`, `m`.
 * The build adds a control to the content when a source first mentions its name.
 */
const parts: Record<string, (...variant: string[]) => string> = {
  // Variants come in the order look, size, mode: `btn_blue_l_radio` is a large blue radio button.
  // Pieces left out at the end are undefined and take the defaults of `wordButton`.
  btn: (look, size, mode) => wordButton('left="12" right="12"', look, size, mode),
  // Like `btn`, with a picture before the text.
  btnicon: (look, size, mode) => wordButton('left="60" right="14"', look, size, mode, '<loader name="icon" left="16" middle="-4" w="40" h="40"'),
  // Without a tint the colour attribute is left out altogether. The title reaches 8 beyond both
  // sides, which gives it 104 for a button 88 wide.
  iconbtn: (tint = '') => `<button size="88x96" ${state}>
      <img src="panel_round" center="0" top="0" w="72" h="72"/>
      <loader name="icon" center="0" top="9" w="52" h="52" ${tint && `color="${tint}"`}/>
      <text name="title" left="-8" right="-8" bottom="0" h="28" style="note" bold="true" color="white" stroke="ink" align="center" fit="shrink"/>
    </button>`,
  close: () => `<button size="72x72" sound="${buttonSounds.close}" ${state}><img src="btn_round_red" center="0" middle="0"/><img src="glyph_close" center="0" middle="-3"/></button>`,
  help: () => `<button size="72x72" ${state}><img src="btn_round_teal" center="0" middle="0"/><img src="glyph_help" center="0" middle="-3"/></button>`,
  back: () => `<button size="96x80" ${state}><img src="btn_plain" fill="0"/><img src="glyph_back" center="0" middle="-3" color="teal"/></button>`,
  tab: () => `<button size="150x72" mode="radio" ${state}>
      <img src="tab_off" fill="0" src.button="down:tab_on"/>
      <text name="title" left="8" right="8" top="4" bottom="8" style="number" bold="true" align="center" fit="shrink" color="soft" color.button="down:white"/>
    </button>`,
  tick: () => `<button size="220x72" mode="check" ${state}>
      <img src="panel_input" x="8" middle="0" w="42" h="42"/>
      <img src="glyph_check" x="13" middle="0" color="good" show="button:down"/>
      <text name="title" left="60" right="4" middle="0" h="40" fit="shrink" align="left"/>
    </button>`,
  // The track is 90 wide and centred in 104, so it starts at 7, where the knob rests too.
  // Selecting moves the knob to 52.
  switch: () => `<button size="104x72" mode="check" ${state}>
      <img src="track_off" center="0" middle="0" w="90" h="42" src.button="down:btn_track"/>
      <img src="btn_knob" x="7" middle="0" x.button="down:52" tween.button="0.15"/>
    </button>`,
  knob: () => `<button size="72x72"><img src="btn_knob" center="0" middle="0"/></button>`,
  // The grip's position matches the initial value: the knob is 72 wide, so at x 124 its centre is
  // at 160, half of 320, just as 50 is half of 100.
  slider: () => `<slider size="320x72" label="none" value="50" max="100">
      <img src="bar_back" left="0" right="0" middle="0" h="18"/>
      <img name="bar" src="fill_gold" x="3" middle="0" w="314" h="12"/>
      <com name="grip" is="knob" x="124" y="0"/>
    </slider>`,
  bar: (look = 'green', label = 'value/max') => `<progress size="300x30" value="60" max="100" label="${label}">
      <img src="bar_back" fill="0"/>
      <img name="bar" src="fill_${look}" left="3" right="3" top="3" bottom="3"/>
      <text name="title" fill="0" style="note" bold="true" color="white" stroke="ink 4" align="center" fit="shrink"/>
    </progress>`,
  thinbar: (look = 'green') => `<progress size="300x18" value="60" max="100" label="none">
      <img src="bar_back" fill="0"/>
      <img name="bar" src="fill_${look}" left="3" right="3" top="3" bottom="3"/>
    </progress>`,
  combo: () => `<combo size="220x72" ${state}>
      <img src="panel_input" left="0" right="0" top="4" bottom="4"/>
      <text name="title" left="18" right="50" middle="0" h="40" fit="shrink" align="left"/>
      <img src="glyph_down" right="16" middle="0" color="soft"/>
    </combo>`,
  // Insets of 6 on both sides leave 208 of the 220, exactly the width of `droprow`. Change both
  // together.
  droplist: () => `<component size="220x240">
      <img src="panel_bubble" fill="0"/>
      <list name="list" left="6" right="6" top="6" bottom="9" item="droprow"/>
    </component>`,
  droprow: () => `<button size="208x72" mode="radio" controllers="button:up,down,over">
      <img src="panel_chosen" fill="2" show="button:down,over"/>
      <text name="title" left="14" right="10" middle="0" h="40" fit="shrink" align="left"/>
    </button>`,
  // The outline has the colour of windows. It is only visible on pictures, where the text would be hard to read without it.
  emptylist: () => `<label size="360x220" controllers="copyright:2">
      <loader src="ui://通用/空空的露波" src.copyright="1:ui://提审/露波" center="0" top="8" w="120" h="120"/>
      <text name="title" left="0" right="0" bottom="16" h="60" align="center" valign="middle" color="soft" stroke="#f3e2c2 4" fit="shrink"/>
    </label>`,
  // The controller `count` sets how many stars shine.
  stars(of = '6') {
    // Star `i` is gold on each page above `i`. Of six stars, the one with `i` 4 gets
    // `5:gold;6:gold`, so it shines from a count of 5.
    const star = (i: number) => `<icon src="gi:round-star" w="28" x="${28 * i}" y="0" color="line" color.count="${Array.from({ length: Number(of) - i }, (_, k) => `${i + k + 1}:gold`).join(';')}"/>`;
    // There is one page more than stars, because page 0 means that none shines. `stars_3` is 84
    // wide and has 4 pages.
    return `<component size="${28 * Number(of)}x28" controllers="count:${Number(of) + 1}">${Array.from({ length: Number(of) }, (_, i) => star(i)).join('')}</component>`;
  },
  badge: () => `<label size="36x36"><img src="badge_red" fill="0"/><text name="title" fill="0" style="note" bold="true" color="white" align="center" fit="shrink"/></label>`,
  dot: () => `<component size="27x27"><img src="badge_red" fill="0"/></component>`,
  // The lines take 26% each and the title 44%, which leaves a gap of 2% on either side of the
  // text.
  heading: () => `<label size="300x40">
      <img src="divider" left="0" middle="0" w="26%" h="4"/>
      <img src="divider" right="0" middle="0" w="26%" h="4"/>
      <text name="title" center="0" top="0" h="40" w="44%" bold="true" color="teal" align="center" fit="shrink"/>
    </label>`,
  chip: () => `<button size="170x60" controllers="ctrl_showadd:*true,false">
      <img src="panel_chip" left="14" right="0" middle="0" h="40"/>
      <loader name="icon" x="0" middle="0" w="48" h="48"/>
      <text name="title" left="50" right="44" middle="0" h="34" style="note" bold="true" color="white" align="center" fit="shrink"/>
      <box kind="button" name="btn_bg" fill="0"/>
      <box kind="button" name="btn_add" right="0" top="0" w="48" h="60" show="ctrl_showadd:true"><img src="btn_plus" center="0" middle="0"/><img src="glyph_plus" center="0" middle="-2"/></box>
    </button>`,
  // The parts fill the width of 420: minus button to 76, input field from 88 to 248, plus button
  // from 260 to 336, maximum button from 344. A new width for one of them shifts these gaps.
  counter: () => `<component size="420x76" controllers="button:up">
      <box kind="button" name="btn_min" left="0" top="0" w="76" h="76"><img src="btn_plain" fill="0"/><img src="glyph_minus" center="0" middle="-3" color="ink"/></box>
      <img src="panel_input" left="88" right="172" top="4" bottom="8"/>
      <input name="input_num" text="1" plain="true" restrict="0-9" left="94" right="178" middle="-2" h="44" align="center" size="28"/>
      <box kind="button" name="btn_add" right="84" top="0" w="76" h="76"><img src="btn_plain" fill="0"/><img src="glyph_plus" center="0" middle="-3" color="ink"/></box>
      <box kind="button" name="btn_max" right="0" top="0" w="76" h="76"><img src="btn_plain" fill="0"/><text center="0" middle="-4" w="66" h="40" size="24" bold="true" color="ink" align="center" fit="shrink">最大</text></box>
    </component>`,
  // Square behind an icon. Pages 1 to 6 are the colours of the rarities, page 0 has none.
  tile: () => `<component size="96x96" controllers="rarity:0,*1,2,3,4,5,6">
      <img src="tile_1" fill="0" src.rarity="0:tile_0; 1:tile_1; 2:tile_2; 3:tile_3; 4:tile_4; 5:tile_5; 6:tile_6"/>
    </component>`,
  // The frame of every pop-up. Variants: `help` shows the help button, `open` leaves out the dark layer behind the window.
  frame(...variant: string[]) {
    // Variants are looked up by value, so `frame_help_open` and `frame_open_help` give the same
    // window.
    const help = variant.includes('help'), block = variant.includes('open') ? '' : '<rect name="block" pivot="0.5,0.5" anchor="true" center="0" middle="0" w="640" h="1136" alpha="0.7" color="#1c1512"/>';
    // The title's insets keep it clear of the buttons: the close button ends 78 from the right
    // edge, the help button 146, hence 84 and 148. Both sides use the same inset so that the title
    // stays centred. Without `help`, the button remains in the markup but is invisible.
    return `<label size="580x700" controllers="hideClose:*false,true">
      ${block}
      <box name="ground" solid="true" fill="-9"><img src="panel_window" fill="0"/></box>
      <img src="panel_ribbon" left="-12" right="-12" top="6" h="81"/>
      <loader name="icon" left="0" top="-3" w="80" h="80" touch="false"/>
      <text name="title" left="${help ? 148 : 84}" right="${help ? 148 : 84}" top="15" h="57" style="title" color="white" stroke="#24474f 4" align="center" fit="shrink"/>
      <com name="btn_help" is="help" right="74" top="6" ${help ? '' : 'visible="false"'}/>
      <com name="closeButton" is="close" right="6" top="6" show="hideClose:false"/>
    </label>`;
  },
};

export function skinPart(name: string): string | undefined {
  // The underscore separates the pieces, so neither a control's name nor a variant can contain
  // one.
  const [part, ...variant] = name.split('_');
  // The check for own keys keeps names such as `constructor` from reaching inherited members of
  // the object. Unknown and empty names give undefined.
  return part && Object.hasOwn(parts, part) ? parts[part]!(...variant) : undefined;
}

export const buttonLooks = ['gold', 'claim', 'blue', 'red', 'plain', 'gray'] as const;
/**
 * Each name needs an entry in `buttonSizes`, or building a button of that size throws.
 */
export const sizeNames = ['s', 'm', 'l'] as const;
