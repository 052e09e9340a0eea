/**
 * Returns a function that tells the phone app how far the start has got. After an update, the phone app keeps the previous version of the
 * web app until the new one has shown home. If home doesn't appear within ten seconds, the next start shows the previous version again.
 */
const createReport = (event: string) => () => void document.dispatchEvent(new Event(event))

/** Tells the phone app that home can't open yet, for example because the user has to sign in first. */
export const reportHomeDelayed = createReport('homedelayed')
/** Tells the phone app that home is being opened, after `reportHomeDelayed` has told it to wait. */
export const reportHomeOpening = createReport('homeopening')
export const reportHomeShown = createReport('appmounted')
