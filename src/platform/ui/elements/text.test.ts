/*
 * Checks text elements from their source string to the pixels: variables, markup, line layout,
 * painting and typed input. Most cases build a small package with the helper `text`, put its box
 * on the shared root and read the child `t`. Layout and parsing are also called directly where the
 * exact pieces matter. The headless stage must be ready before any of this.
 */
import { beforeAll, describe, expect, it, vi } from 'vitest';
import { loader } from '../../load/loader.ts';
import { passTime } from '../../stage/frame.ts';
import { stage } from '../../stage/stage.ts';
import type { Picture } from '../../stage/texture.ts';
import { child, addTestPackage } from '../fixture.ts';
import type { TextData } from '../files/format.ts';
import { escapeMarkup, type UIComponent, UIInput, type UILabel, UIPackage, UIRichText, uiRoot, type UIText } from '../index.ts';
import { cutWithEllipsis, layOutText } from '../letters/layout.ts';
import { parseMarkup, type Style } from '../letters/markup.ts';

beforeAll(() => stage.initHeadless());

/**
 * Paints the corner of the package's atlas in the canvas's default opaque black, so that pictures
 * cut from there leave visible pixels.
 */
function fillAtlas(pkg: string): void {
  const pen = (loader.get<Picture>(`${pkg}_atlas0.png`)!.image as HTMLCanvasElement).getContext('2d')!;
  pen.fillRect(0, 0, 64, 64);
}

/**
 * Has the same size and colour as the texts that the helper below makes.
 */
const plain: Style = { color: '#000000', size: 20, font: '', bold: false, italic: false, underline: false, link: '' };

/**
 * `more` is spread last, so a test can replace the default size and colour. Rich texts and inputs
 * come back typed as plain texts, hence the casts in the tests.
 */
function text(kind: 'text' | 'rich' | 'input', value: string, more: Partial<TextData> = {}, size: [number, number] = [100, 40]): UIText {
  const pkg = addTestPackage({ box: { size: [300, 300], children: [child(kind, 't', { size, text: { value, size: 20, color: '#000000', ...more } })] } });
  return (uiRoot.addChild(UIPackage.createObject(pkg, 'box') as UIComponent)).getChild('t') as UIText;
}

describe('text variables', () => {
  it('show their default until they are set, and braces in a value are not replaced again', () => {
    // `{count}` has no default and shows nothing at first. Later the value of `name` is itself
    // `{count}`, which must stay as it is although `count` is 3.
    const t = text('text', '{name=you}, {count}!');
    expect(t.shownText).toBe('you, !');
    t.setVar('name', '{count}').setVar('count', 3).flushVars();
    expect(t.shownText).toBe('{count}, 3!');
  });
  it('show their default in the title that a component gets where it is placed, such as the frame of a window', () => {
    const pkg = addTestPackage({
      frame: { size: [80, 40], kind: 'label', children: [child('text', 'title', { text: { value: '', size: 20, color: '#000000' } })] },
      window: { size: [300, 300], children: [child('component', 'frame', { src: 'frame', title: 'swap {name=balls}' })] },
    });
    expect(((UIPackage.createObject(pkg, 'window') as UIComponent).getChild('frame') as UILabel).titleText?.shownText).toBe('swap balls');
  });
  it('are not replaced in a text set at run time, which players may have written', () => {
    const t = text('text', '{name=you}');
    // If this were treated as a template, the text would show only `x`.
    t.text = '{name=x}';
    expect(t.shownText).toBe('{name=x}');
  });
  it('are replaced in the text of a page, whether they were set before the page was turned or after', () => {
    const pkg = addTestPackage({
      box: {
        size: [300, 300], controllers: [{ name: 'open', pages: ['true', 'false'] }],
        children: [child('text', 't', { text: { value: 'left: {time}', size: 20, color: '#000000' }, gears: [{ controller: 'open', set: { text: { false: 'from {time}' } } }] })],
      },
    });
    const box = uiRoot.addChild(UIPackage.createObject(pkg, 'box') as UIComponent), t = box.getChild('t') as UIText, open = box.getController('open')!;
    t.setVars({ time: '8:00' });
    // Goes to the page with a text of its own, back to the designed text, and there again. The
    // variable is set only once, before the first turn, so each page's text must pick it up.
    const texts = ['false', 'true', 'false'].map((page) => {
      passTime(16);
      open.setSelectedPage(page);
      return t.shownText;
    });
    expect(texts).toEqual(['from 8:00', 'left: 8:00', 'from 8:00']);
  });
  it('cost nothing when they are set again to the same values, as open windows do with each message', () => {
    const t = text('text', '{name=you}'), draw = () => t.setVars({ name: 'Ming' }).color = '#ff0000';
    draw();
    // The spy comes after the first `draw`, so it sees only the repetition. The frame that passes
    // afterwards gives a delayed refresh the chance to show up.
    const refresh = vi.spyOn(t, 'refresh');
    draw();
    passTime(16);
    expect(refresh).not.toHaveBeenCalled();
  });
});

describe('markup', () => {
  // Writes each run as text, colour, size and link, joined by bars. A picture shows its address in
  // place of the text.
  const read = (s: string) => parseMarkup(s, plain).map((r) => [r.image?.src ?? r.text, r.style.color, r.style.size, r.style.link].join('|'));
  // A closing tag brings back the style from before its opening tag, so `d` is black and 20 again.
  // Unknown tags such as `[me]` and a lone `<` remain text. The escaped string must come back
  // unchanged as a single run.
  it.each([
    ['a[color=#ff0000]b[size=30]c[/size][/color]d', ['a|#000000|20|', 'b|#ff0000|20|', 'c|#ff0000|30|', 'd|#000000|20|']],
    ['a<br>b&nbsp;c', ['a|#000000|20|', '\n|#000000|20|', 'b|#000000|20|', '\u00a0|#000000|20|', 'c|#000000|20|']],
    ['[url=shop]go[/url][img]ui://x/y[/img].', ['go|#000000|20|shop', 'ui://x/y|#000000|20|', '.|#000000|20|']],
    ['[me] 1 < 2', ['[me] 1 < 2|#000000|20|']],
    [escapeMarkup('[color=#f00]{x}<br>&lt;'), ['[color=#f00]{x}<br>&lt;|#000000|20|']],
  ])('is parsed into styled runs: %s', (source, runs) => expect(read(source)).toEqual(runs));

  it("raises an event with the link's target when the link is tapped, but not beside it", () => {
    const t = text('rich', 'see [url=shop]the shop[/url]') as UIRichText;
    const listener = vi.fn();
    t.on('link', null, listener);
    const box = t.localToStage(0, 0);
    stage.input.tap(box.x + 5, box.y + 10);
    expect(listener).not.toHaveBeenCalled();
    // The box grows with its text, so 10 from its right edge is still inside the link, while 5
    // from the left is in the word `see`.
    stage.input.tap(box.x + t.width - 10, box.y + 10);
    expect(listener.mock.calls[0]![0].data).toBe('shop');
    t.parent!.dispose();
  });
});

describe('text boxes', () => {
  const long = '一二三四五六七八九十一二三四五六七八九十';
  it('grow with their text, wrap it, shrink it or cut it off, as their fit setting says', () => {
    expect(text('text', long).width).toBeGreaterThan(300);
    const wrapped = text('text', long, { fit: 'height' }, [100, 40]);
    // At size 20, five of these characters fill a width of 100, so twenty take four lines of 27
    // each.
    expect([wrapped.width, wrapped.height]).toEqual([100, 27 * 4]);
    expect(wrapped.textWidth).toBeLessThanOrEqual(100);
    const small = text('text', long, { fit: 'shrink', oneLine: true }, [250, 40]);
    expect(small.textWidth).toBeLessThanOrEqual(250);
    // A height of 30 has room for one line of 27, but not for two.
    expect(text('text', long, { fit: 'cut' }, [100, 30]).textHeight).toBe(27);
  });
  it('begin no line with closing punctuation, even after a number', () => {
    const runs = [{ text: '等级到了100，再来一次', style: { ...plain, font: 'monospace' } }];
    // The changing width moves the break through the sentence, so that it also comes near the
    // comma after the number.
    for (let wrap = 80; wrap < 200; wrap += 5) {
      for (const { pieces } of layOutText(runs, { wrap, leading: 0 }).lines) expect(pieces[0]!.text).not.toMatch(/^，/);
    }
  });
  it('are never cut off in the middle of an emoji', () => {
    for (let width = 10; width < 80; width += 2) {
      const { lines } = cutWithEllipsis(layOutText([{ text: '😀😀😀', style: { ...plain, font: 'monospace' } }], { wrap: Infinity, leading: 0 }), width, 30);
      // An emoji here takes two UTF-16 units. With the `u` flag a whole pair counts as one
      // character, so the pattern finds only a half that was left alone.
      expect(lines[0]!.pieces[0]!.text).not.toMatch(/\p{Surrogate}/u);
    }
  });
});

describe('painting', () => {
  it('puts words, pictures between them and bitmap letters on the canvas', () => {
    const inked = (t: UIText) => {
      // Read only for its effect, before the texture is looked at.
      void t.display.visualBounds;
      const { source, frame } = t.display.texture;
      // Looks only at the text's own frame, since the canvas may be larger. Untouched pixels are
      // all zeros, so one byte above zero means that something was drawn.
      return !!source.resource && (source.resource as HTMLCanvasElement).getContext('2d')!.getImageData(frame.x, frame.y, frame.width, frame.height).data.some((v) => v > 0);
    };
    const pkg = addTestPackage({}, { fonts: { digits: { chars: { 1: 'red', 2: 'blue' }, size: 16 } } });
    fillAtlas(pkg);
    expect([inked(text('text', 'A')), inked(text('text', ''))]).toEqual([true, false]);
    expect(inked(text('rich', `[img]ui://${pkg}/red[/img]`))).toBe(true);
    const digits = text('text', '12', { font: `ui://${pkg}/digits`, size: 32 });
    // The font's own size is 16, so at 32 its letters are drawn twice as large: two digits of 32
    // make 64.
    expect([digits.textWidth, inked(digits)]).toEqual([64, true]);
  });
});

describe('a text input', () => {
  it('accepts only allowed characters, up to its maximum length, and raises a change event only for typing', () => {
    const t = text('input', '', { maxLength: 3, restrict: '0-9', prompt: 'count' }) as UIInput;
    const listener = vi.fn();
    t.on('change', null, listener);
    expect(t.shownText).toBe('count');
    // The letter is dropped before the length is cut, which gives `123`; the other way round only
    // `12` would be left. Setting `text` afterwards is silent, so the listener has one call.
    t.handleTyping('a12345');
    t.text = '9';
    expect([listener.mock.calls.length, listener.mock.calls[0]![0].data, t.text]).toEqual([1, '123', '9']);
  });
});
