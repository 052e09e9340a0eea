/** Returns the number of days of a month. Without a year, February has 29, because the customer may have been born in a leap year. */
export const daysIn = (month: number, birthType: 'S' | 'L', year = 2024) => (birthType === 'L' ? 30 : new Date(year, month, 0).getDate())
