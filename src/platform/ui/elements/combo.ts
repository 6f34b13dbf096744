/*
 * A click on the button opens a popup list, and the button's title shows the entry chosen there.
 * Building it creates the dropdown from its package address, connects the row clicks and fills the
 * list. The selected index is the central state: the title, the list's selection and the value all
 * follow from it. Choosing a different row closes the popup, updates the index and raises the
 * event, while the setters here dispatch nothing.
 */
import { UIButton } from './button.ts';
import { UIComponent } from '../component.ts';
import { UIEvent } from '../event.ts';
import { UIList } from '../lists/list.ts';
import { UIPackage } from '../files/package.ts';
import { uiRoot } from '../root.ts';

/** A button that opens a list and shows what is chosen there. Raises `change` when the player chooses. */
export class UIComboBox extends UIButton {
  /** The component that drops down; its list is the child `list`. */
  dropdown: UIComponent | null = null;
  /**
   * Runs parallel to the item texts: the value at an index belongs to the text at the same index.
   */
  values: string[] = [];
  maxVisibleRows = 8;
  private texts: string[] = [];
  private index = -1;

  override constructFromXML(): void {
    super.constructFromXML();
    const data = this.definition?.combo;
    if (!data || !this.owner) return;
    this.maxVisibleRows = data.visibleRows ?? 8;
    const made = UIPackage.createByUrl(this.owner.toFullAddress(data.dropdown));
    this.dropdown = made instanceof UIComponent ? made : null;
    this.list?.on('clickItem', this, this.onRowClick);
    this.values = data.values ?? [];
    this.items = data.items ?? [];
    // Has to come after the items, because the index is clamped to their number; without items it
    // becomes -1.
    this.selectedIndex = 0;
  }

  private get list(): UIList | null {
    const list = this.dropdown?.getChild('list');
    return list instanceof UIList ? list : null;
  }
  get items(): string[] {
    return this.texts;
  }
  set items(items: string[]) {
    this.texts = items;
    const { list } = this;
    if (list) {
      list.itemRenderer = (i, row: UIButton) => (row.title = this.texts[i] ?? '');
      list.numItems = items.length;
    }
    // If 5 items shrink to 2 while index 4 is selected, the selection moves to 1. With nothing
    // selected the title stays as it is.
    if (this.index >= items.length) this.selectedIndex = items.length - 1;
    else this.title = items[this.index] ?? this.title;
  }
  get selectedIndex(): number {
    return this.index;
  }
  set selectedIndex(index: number) {
    this.index = Math.max(-1, Math.min(index, this.texts.length - 1));
    this.title = this.texts[this.index] ?? '';
    if (this.list) this.list.selectedIndex = this.index;
  }
  get value(): string {
    return this.values[this.index] ?? '';
  }
  set value(value: string) {
    // An unknown value gives -1, which clears the choice and the title.
    this.selectedIndex = this.values.indexOf(value);
  }

  showDropdown(): void {
    const { dropdown, list } = this;
    if (!dropdown || !list || !this.texts.length) return;
    // Height of the dropdown around its list, measured before the list is resized. With 210 and
    // 200 it is 10, so a list fitted to 90 makes the dropdown 100 high.
    const frame = dropdown.height - list.height;
    list.resizeToFit(Math.min(this.maxVisibleRows, this.texts.length));
    const { height } = list;
    dropdown.setSize(this.width, height + frame);
    // Resizing the dropdown may have stretched the list as well.
    list.height = height;
    if (this.index >= 0) list.scrollToView(this.index);
    uiRoot.showPopup(dropdown, this);
  }
  protected override handleClick(event: UIEvent): void {
    // Click listeners run in here and may dispose the button, hence the check that follows.
    super.handleClick(event);
    // If the press that began this tap has closed the list, the tap must not open it again.
    if (!this.isDisposed && this.dropdown && !uiRoot.hasClosedPopup(this.dropdown)) this.showDropdown();
  }
  private onRowClick(event: UIEvent): void {
    const index = this.list!.children.indexOf(event.data);
    uiRoot.hidePopup(this.dropdown);
    if (index === this.index) return;
    // Selected before the event goes out, so listeners already read the new index and value.
    this.selectedIndex = index;
    this.dispatch(new UIEvent('change', this, event.x, event.y, this.value));
  }

  override dispose(): void {
    if (this.isDisposed) return;
    // The dropdown is shown through the root and isn't added as a child here, so the inherited
    // disposal wouldn't reach it.
    this.dropdown?.dispose();
    super.dispose();
  }
}
