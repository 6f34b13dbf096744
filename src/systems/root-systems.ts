import { BaseSystem } from '@/framework/system.ts';
import { NetDisconnectSystem } from './disconnect.ts';
import * as features from './features.ts';
import { MessageSystem } from './message-system.ts';
import * as offers from './offers.ts';
import * as player from './player.ts';
import * as loaded from './player-loaded.ts';
import * as pvp from './pvp.ts';
import * as rejoin from './rejoin.ts';

/** Every system that these files export. No two listen to the same message, so their order doesn't matter. */
const MESSAGE_SYSTEMS = [loaded, player, features, offers, pvp, rejoin].flatMap((file) => Object.values(file)).filter((part) => part instanceof MessageSystem);

let isBuilt = false;

/** The tree of systems that fill the player's state. It stays for the life of the program, through every logout. */
export class RootSystems extends BaseSystem {
  logic: BaseSystem | null = null;

  static Init(): void {
    if (!isBuilt) new RootSystems();
    isBuilt = true;
  }

  private constructor() {
    super();
    this.onInit();
  }
  override onInit(): void {
    this.logic = createSystemGroup(createSystemGroup(new NetDisconnectSystem()), createSystemGroup(...MESSAGE_SYSTEMS));
    this.addSubSystem(this.logic);
    this.initSubSystem();
  }
}

function createSystemGroup(...systems: BaseSystem[]): BaseSystem {
  const node = new BaseSystem();
  for (const system of systems) node.addSubSystem(system);
  return node;
}
