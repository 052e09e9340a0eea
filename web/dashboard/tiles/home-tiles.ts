export const initialHomeTiles = ['scan', 'attendance', 'customer', 'reservation', 'kpi', 'userPush']

export const maxHomeTiles = 9

/** A tile is suggested for the home page if the user has opened it in the workbench `times` times within `days` days. */
export const suggestAfter = { times: 5, days: 3 }
