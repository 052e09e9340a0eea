import { phone } from '../services'

/**
 * An error that prevents the start if no package is installed. The message is shown to the user, the cause is logged.
 */
export class StartError extends Error {
  constructor(
    text: string,
    cause?: unknown,
    public title = '应用警告',
  ) {
    super(text, { cause })
  }
}

/** Error of a failed check for updates. The check can be repeated. */
export class UpdateCheckError extends StartError {}

/**
 * Waits for a step of an installation. If the step fails, rejects with `text` as the message for the user. An error that already has a
 * message for the user (`StartError`) stays unchanged.
 */
export const withErrorText = <Result>(text: string, step: Promise<Result>) =>
  step.catch((reason: unknown): never => {
    throw reason instanceof StartError ? reason : new StartError(text, reason)
  })

/** Shows why the web app couldn't be started. Then restarts or quits the phone app, as the user chooses. */
export async function showError({ message, title }: StartError, quitApp: () => void) {
  phone.dialogs.hideLoading()
  if (await phone.dialogs.modal({ title, content: message, confirm: '重启应用', cancel: '退出应用' })) return phone.app.restart()
  quitApp()
  phone.app.quit()
}
