/** Returns the build time in a version: "20260323211916" for "qyr-CRM_20260323211916-ab12cd34". */
const buildTimeOf = (version: string) => /_(\d{14})\b/.exec(version)?.[1]

/** Whether a version differs from the installed one and wasn't built earlier. Versions without a build time can replace any other. */
export function canReplace(version: string, installedVersion: string) {
  const [time, installedTime] = [version, installedVersion].map(buildTimeOf)
  return version !== installedVersion && !(time && installedTime && time < installedTime)
}
