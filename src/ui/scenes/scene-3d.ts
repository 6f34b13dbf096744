/** Base of the 3D scenes that lie under windows: of battles and of idle play. Each overrides what it needs. */
export class Scene3D {
  Load(_name: string): void {}
  /** If `clearRes` is false, the scene may stay loaded for the next time. */
  Dispose(_clearRes = true): void {}
  Update(_seconds: number): void {}
  SetActive(_on: boolean): void {}
}
