/** What is shown: all actions by day, the days of visits by month, or the number of visits by month. */
export type Contents = 'actions' | 'visitDays' | 'visitCounts'
