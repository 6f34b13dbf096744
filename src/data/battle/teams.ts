import type { BattleInitTeam } from '@proto';
import { GameEventType, ListenerMgr } from '@/framework/events.ts';
import { BattleType } from '../enums.ts';
import { gameData } from '../root.ts';
import { BATTLE_IDLE_POS_INDEX, BattleSide, MAX_FIELD_PETS } from './codes.ts';
import { getTeamNames } from './team-names.ts';
import type { BattlePet } from './pet.ts';
import { BattleReports } from './reports.ts';
import { battleStage } from './display.ts';

/** Both sides of the battle that is being played. */
export class BattleTeams extends BattleReports {
  type: BattleType | null = null;
  team1Info: BattleInitTeam | null = null;
  team2Info: BattleInitTeam | null = null;
  team1Name = '';
  team2Name = '';
  team1Pets: BattlePet[] = [];
  team2Pets: BattlePet[] = [];
  /** Current `WeatherType`; empty without weather. */
  weather = '';

  getAllPet(): BattlePet[] {
    return [...this.team1Pets, ...this.team2Pets];
  }
  foreachPet(each: (pet: BattlePet) => void): void {
    this.getAllPet().forEach(each);
  }
  getTeamPetsBySide(side: BattleSide): BattlePet[] {
    return side === BattleSide.正方 ? this.team1Pets : this.team2Pets;
  }
  getPetById(guid: string): BattlePet | null {
    return this.team1Pets.find((pet) => pet.guid === guid) ?? this.team2Pets.find((pet) => pet.guid === guid) ?? null;
  }
  /** Removes what is shown of the pets. The lists stay, so that the battle can be shown again. */
  DisposeBattlePetInstances(): void {
    this.foreachPet((pet) => pet.disponse());
  }

  /** Replaces the defeated pet by the first waiting one. Returns false if none is waiting, or if the defeated pet wasn't on the field itself. */
  onPetDead(fallen: BattlePet): boolean {
    if (fallen.posIndex === BATTLE_IDLE_POS_INDEX) return false;
    const next = this.getTeamPetsBySide(fallen.side).find((pet) => pet !== fallen && !pet.isDead && pet.posIndex === BATTLE_IDLE_POS_INDEX);
    if (!next) return false;
    next.posIndex = fallen.posIndex;
    fallen.posIndex = BATTLE_IDLE_POS_INDEX;
    ListenerMgr.inst.event(GameEventType.BattlePetOn, next);
    return true;
  }

  protected clearTeams(): void {
    this.DisposeBattlePetInstances();
    this.team1Info = this.team2Info = null;
    this.team1Pets = [];
    this.team2Pets = [];
    this.weather = '';
  }

  /** Returns false when `teams` doesn't hold two teams. */
  protected makeTeams(type: BattleType, teams: readonly BattleInitTeam[]): boolean {
    const { id } = gameData().playerData;
    const own = teams.find((team) => team.PlayerId === id) ?? teams[0];
    const other = teams.find((team) => team !== own);
    if (!own || !other) {
      console.error('战斗队伍有问题，找不到队伍1和队伍2的数据匹配');
      return false;
    }
    this.team1Info = own;
    this.team2Info = other;
    [this.team1Name, this.team2Name] = getTeamNames(type, own, other);
    this.team1Pets = createPets(own, BattleSide.正方, 1);
    this.team2Pets = createPets(other, BattleSide.对方, 11);
    return true;
  }
}

/** Creates the pets of a team. Those on the field stand at `step`, 2 × `step`, 3 × `step` … */
function createPets({ PetList }: BattleInitTeam, side: BattleSide, step: number): BattlePet[] {
  return PetList.map((info, i) => {
    const pet = battleStage.newPet(info, side);
    if (i < MAX_FIELD_PETS) pet.posIndex = step * (i + 1);
    return pet;
  });
}
