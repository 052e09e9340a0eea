export const targetViews = { kpis: '目标', customers: '精细化' } as const
export type TargetView = keyof typeof targetViews
