/** A node of the tree of handler systems; `onInit` of the root reaches every system, depth first. */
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
