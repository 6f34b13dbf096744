import { BaseSystem } from '@/framework/system.ts';
import { NetDisconnectSystem } from './disconnect.ts';
import {
  ActivitySystems, CatchPkSystem, CategorySystem, CommonSystem, EmailSystems, GymSystems, MainBattleSystems, PlanteSystems, S2C_ChatSystem,
  S2C_NotifyExcellenceComeDataSystem, S2C_RedPointListSystem, S2C_SendAllMapPetCatchStatus, S2C_ShopSystems, S2C_TaskInfoSystems, S2C_UpdateExcellenceComeDataSystem,
} from './features.ts';
import { S2C_AppVersionChange, S2C_LoadPlayerDoneSystem } from './loaded.ts';
import { S2C_BuyWareSuccessSystem, S2C_LotteryInfoSystem, S2C_MarketSystem, S2C_PushGiftSystem, S2C_SyncChangeBall } from './offers.ts';
import { S2C_CurrencySystem, S2C_FriendSystem, S2C_ItemOfBagSystem, S2C_PetOfBagSystem, S2C_PlayerSystem, S2C_PlayerVipLevelUpSystem } from './player.ts';
import { PvpSystem } from './pvp.ts';
import { S2C_KickassSystem, S2C_ReconnectCatchRoom, S2C_SyncCatchRoomPlayerInfoSystem } from './rejoin.ts';

/** No two systems listen to the same message. */
const PROTOCOL = [
  S2C_AppVersionChange, S2C_LoadPlayerDoneSystem, S2C_PlayerSystem, S2C_PetOfBagSystem, S2C_FriendSystem, S2C_ItemOfBagSystem, S2C_CurrencySystem,
  S2C_ChatSystem, S2C_ReconnectCatchRoom, S2C_SyncChangeBall, PvpSystem, MainBattleSystems, PlanteSystems, S2C_ShopSystems, S2C_TaskInfoSystems,
  ActivitySystems, CategorySystem, EmailSystems, GymSystems, CatchPkSystem, CommonSystem, S2C_MarketSystem, S2C_LotteryInfoSystem, S2C_PushGiftSystem,
  S2C_SendAllMapPetCatchStatus, S2C_PlayerVipLevelUpSystem, S2C_RedPointListSystem, S2C_BuyWareSuccessSystem, S2C_KickassSystem,
  S2C_SyncCatchRoomPlayerInfoSystem, S2C_NotifyExcellenceComeDataSystem, S2C_UpdateExcellenceComeDataSystem,
];

let built = false;

/** The tree of systems that fill the player's state. It stays for the life of the program, through every logout. */
export class RootSystems extends BaseSystem {
  logic: BaseSystem | null = null;

  static Init(): void {
    if (!built) new RootSystems();
    built = true;
  }

  private constructor() {
    super();
    this.onInit();
  }
  override onInit(): void {
    this.logic = group(group(new NetDisconnectSystem()), group(...PROTOCOL));
    this.addSubSystem(this.logic);
    this.initSubSystem();
  }
}

function group(...systems: BaseSystem[]): BaseSystem {
  const node = new BaseSystem();
  for (const system of systems) node.addSubSystem(system);
  return node;
}
