/** By the player's own clock: the login page has a sky for either. */
export const isDay = (hour: number) => hour > 6 && hour < 18;
