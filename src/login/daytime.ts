/** Whether the login page shows its day sky, by the player's own clock. */
export const isDaytime = (hour: number) => hour > 6 && hour < 18;
