/** A 3D scene that windows lie over: the battle's, idle play's. Each overrides what it has. */
export class Scene3D {
  Load(_name: string): void {}
  /** Without `clearRes` it may stay loaded for the next time. */
  Dispose(_clearRes = true): void {}
  Update(_seconds: number): void {}
  SetActive(_on: boolean): void {}
}
