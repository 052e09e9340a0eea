/** Settings of the phone app, fixed when it is built. */
export interface ContainerConfig {
  /** The web-app package to run, unless the phone has been told another. */
  appid: string
  /** Where the installation's own look is asked for; none, and nothing is asked. */
  themeUrl?: string
  upgradeServerUrl: string
  /** What signs packages: a P-256 public key, as base64 of its SPKI form. */
  packageKey?: string
  /** The link of a share that names none. */
  defaultShareUrl: string
  /** How often a failed package check is repeated. */
  autoRestartTimes?: number
  crashReportAppId?: string
  /** Turns the phone-call features on. */
  callApp?: boolean
  serialPort?: boolean
  serialPortDevicePath?: string
  serialPortBaudrate?: number
}

declare global {
  interface Window {
    /** Written by `settings.js` beside the shell's page, which the build or the tool that serves it makes. */
    QUORVIA_SHELL?: Partial<ContainerConfig>
  }
}

export const readConfig = (): ContainerConfig => ({
  appid: 'qyr_app_CRM',
  upgradeServerUrl: '',
  defaultShareUrl: '',
  ...window.QUORVIA_SHELL,
})
