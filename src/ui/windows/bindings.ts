/*
 * Ties addresses of UI components, written as package/component, to the classes that give them
 * their behaviour. One table serves two purposes: at run time `bindSharedComponents` hands it to
 * `bindComponents`, and at compile time its type is merged into `UiClasses`, so both follow from
 * the same row. Several addresses may share one class, as the two claim buttons do with
 * `ClaimButton`. Importing this module binds nothing; that happens only when the exported function
 * is called.
 */
import type { InstancesOf } from '@/platform/ui/index.ts';
import { Extension_深蓝色背景, Extension_淡蓝色背景, Extension_精灵球剪影 } from '../cells/backdrops.ts';
import { VT_背包_学习机, VT_背包_碎片 } from '../cells/bag-cells.ts';
import { VT_背包_装备 } from '../cells/equipment-cell.ts';
import { VT_背包_道具 } from '../cells/item-cell.ts';
import { VT_背包_精灵 } from '../cells/pet-cell.ts';
import { Extension_精灵列表 } from '../cells/pet-list.ts';
import { VT_通用_稀有度名称, VT_通用_精灵稀有度背景 } from '../cells/rarity.ts';
import { VT_技能_标题, VT_通用_特性 } from '../cells/skill-lines.ts';
import { ClaimButton } from '../common/claim-button.ts';
import { VT_通用_领取, VT_通用_领取行 } from '../common/claim.ts';
import { VT_通用_招募 } from '../common/invite-row.ts';
import { VT_通用_道具及描述 } from '../common/item-intro.ts';
import { Celebration } from '../celebration.ts';
import { bindComponents } from './components.ts';
import { Extension_选定数量 } from '../costs/chooser.ts';
import { VT_通用_消耗物品, VT_通用_消耗物品1 } from '../costs/cost-line.ts';
import { Extension_自定义道具列表 } from '../costs/item-list.ts';
import { Extension_通用_消耗数字 } from '../costs/number.ts';
import { Extension_toolTip } from '../costs/tooltip.ts';
import { Extension_头像和头像框, VT_玩家信息_头像框 } from '../heads/frame.ts';
import { Extension_玩家头像信息全, Extension_玩家头像信息名字, Extension_玩家头像信息在线, Extension_玩家头像信息战力 } from '../heads/full.ts';
import { Extension_玩家头像信息方形头像, Extension_玩家头像信息方形头像道馆, Extension_玩家头像信息方形战力排行榜 } from '../heads/square.ts';
import { Extension_公用底部菜单栏 } from '../hud/menu-bar.ts';
import { Extension_玩家信息栏 } from '../hud/player-bar.ts';
import { Extension_主城_底部快捷按钮, Extension_公用菜单按钮 } from '../hud/shortcuts.ts';
import { Extension_刘海屏适配, Extension_跑马灯文字, Extension_通用_红点 } from '../hud/small-components.ts';
import { VT_捕捉_地图按钮 } from '../map/map-button.ts';
import { Extension_某地精灵 } from '../map/map-pets.ts';
import { VT_捕捉_地图 } from '../map/world-map.ts';
import { VT_好友_交互提示 } from '../notices/request-row.ts';
import { Extension_通用_精灵舞台, Extension_通用_精灵舞台02, Extension_通用_精灵舞台03 } from '../stages/pet-stage.ts';

/** Components that windows of all features share. */
const sharedComponents = {
  '通用/通用_精灵舞台': Extension_通用_精灵舞台,
  '通用/通用_精灵舞台02': Extension_通用_精灵舞台02,
  '通用/通用_精灵舞台03': Extension_通用_精灵舞台03,

  '通用/通用_底部菜单栏': Extension_公用底部菜单栏,
  '通用/通用_人物信息': Extension_玩家信息栏,
  '通用/btn_通用_菜单按钮': Extension_公用菜单按钮,
  '主城/主城_底部快捷按钮': Extension_主城_底部快捷按钮,
  '通用/通用_刘海屏适配': Extension_刘海屏适配,
  '通用/通用_红点': Extension_通用_红点,
  '通用/跑马灯内容': Extension_跑马灯文字,

  '通用/通用_人物头像_方形全': Extension_玩家头像信息全,
  '通用/通用_人物头像_方形在线': Extension_玩家头像信息在线,
  '通用/通用_人物头像_方形名字': Extension_玩家头像信息名字,
  '通用/通用_人物头像_方形战力': Extension_玩家头像信息战力,
  '通用/通用_人物头像_方形战力右': Extension_玩家头像信息战力,
  '通用/通用_人物头像_方形头像': Extension_玩家头像信息方形头像,
  '通用/通用_人物头像_战力排行榜': Extension_玩家头像信息方形战力排行榜,
  '通用/通用_人物头像_方形头像道馆': Extension_玩家头像信息方形头像道馆,
  '通用/主城_头像和头像框': Extension_头像和头像框,
  '通用/主城_头像和头像框_单选按钮': Extension_头像和头像框,
  '玩家信息/玩家信息_VT_头像框': VT_玩家信息_头像框,

  '通用/通用_消耗数字': Extension_通用_消耗数字,
  '通用/通用_extension_选定数量': Extension_选定数量,
  '通用/通用_默认ToolTips': Extension_toolTip,
  '通用/通用_消耗道具': VT_通用_消耗物品,
  '通用/通用_消耗道具02': VT_通用_消耗物品,
  '通用/通用_消耗道具1': VT_通用_消耗物品1,
  '通用/通用_自定义道具列表': Extension_自定义道具列表,

  '通用/通用_地图容器': VT_捕捉_地图,
  '通用/btn_地图位置': VT_捕捉_地图按钮,
  '通用/通用_某地图会出现的精灵': Extension_某地精灵,

  '通用/通用_庆祝': Celebration,
  '通用/btn_claim_s': ClaimButton,
  '通用/btn_claim_m': ClaimButton,
  '通用/通用_领取': VT_通用_领取,
  '通用/listitem_通用_领取': VT_通用_领取行,
  '通用/listitem_招募': VT_通用_招募,
  '通用/listitem_通用_聊天玩家交互提示条': VT_好友_交互提示,
  '通用/通用_icon_道具': VT_背包_道具,
  '通用/通用_icon_圆形道具': VT_背包_道具,
  '通用/通用_vt_道具及描述': VT_通用_道具及描述,
  '通用/通用_精灵道具对象': VT_背包_精灵,
  '通用/通用_精灵列表': Extension_精灵列表,
  '通用/通用_icon_装备': VT_背包_装备,
  '通用/通用_icon_碎片': VT_背包_碎片,
  '通用/通用_icon_学习机': VT_背包_学习机,
  '通用/通用_VT_特性': VT_通用_特性,
  '通用/label_技能': VT_技能_标题,
  '通用/label_通用_稀有度': VT_通用_稀有度名称,
  '通用/通用_精灵稀有度背景': VT_通用_精灵稀有度背景,
  '通用/通用_精灵球剪影遮罩': Extension_精灵球剪影,
  '通用/背景底图': Extension_淡蓝色背景,
  '通用/背景底图02': Extension_深蓝色背景,
} as const;

/**
 * This block exists only for the type checker and leaves no code behind. It therefore doesn't
 * replace the call of `bindSharedComponents`: the types know the classes even if nothing has been
 * bound yet.
 */
declare module '@/platform/ui/files/views.ts' {
  // The body is empty because the members come from the table: a new row there extends this
  // interface without a change here. Interfaces of the same name merge, so if another declaration
  // gives one of these addresses a different type, the compiler reports a conflict.
  interface UiClasses extends InstancesOf<typeof sharedComponents> {}
}

export const bindSharedComponents = (): void => bindComponents(sharedComponents);
