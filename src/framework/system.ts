/** A node in the tree of systems (message handlers). `onInit` of the root initialises all of them, depth first. */
export class BaseSystem {
  name = 'BaseSystem';
  protected subSystems: BaseSystem[] = [];

  onInit(): void {
    this.initSubSystem();
  }
  addSubSystem(system: BaseSystem): void {
    this.subSystems.push(system);
  }
  initSubSystem(): void {
    for (const system of this.subSystems) system.onInit();
  }
}
