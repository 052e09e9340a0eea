/** What a month and its last day have brought: fields such as `totalCash` and `todayCash`, all in hundredths, counts too. */
export type KpiTotals = Record<string, number | undefined>
