/** Settings of an installation's phone app, from `settings.js`. */
export interface ContainerConfig {
  /** Id of the web-app package to run, unless another one was chosen on the phone. */
  appid: string
  themeUrl?: string
  upgradeServerUrl: string
  /** Public key that package signatures are checked with: P-256, SPKI, base64. */
  packageKey?: string
  /** Link that is shared if a share request contains none. */
  defaultShareUrl: string
  /** Number of retries after a failed update check. */
  autoRestartTimes?: number
  crashReportAppId?: string
  callApp?: boolean
  serialPort?: boolean
  serialPortDevicePath?: string
  serialPortBaudrate?: number
}

declare global {
  interface Window {
    QUORVIA_SHELL?: Partial<ContainerConfig>
  }
}

export const readConfig = (): ContainerConfig => ({
  appid: 'qyr_app_CRM',
  upgradeServerUrl: '',
  defaultShareUrl: '',
  ...window.QUORVIA_SHELL,
})
