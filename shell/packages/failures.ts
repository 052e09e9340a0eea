import { phone } from '../services'

/** Ends the start of a phone without a package; the text is what the user reads, the cause is for the log. */
export class Fatal extends Error {
  constructor(text: string, cause?: unknown, public title = '应用警告') {
    super(text, { cause })
  }
}

/** The upgrade server couldn't be asked, or didn't know what to say. Asking again may help. */
export class CheckFailed extends Fatal {}

/** Gives what goes wrong in a step the text that the user reads. */
export const orSay = <Result>(text: string, step: Promise<Result>) =>
  step.catch((reason: unknown): never => {
    throw reason instanceof Fatal ? reason : new Fatal(text, reason)
  })

/** All that is left to a phone without a package. */
export async function showError({ message, title }: Fatal, quitApp: () => void) {
  phone.dialogs.hideLoading()
  if (await phone.dialogs.modal({ title, content: message, confirm: '重启应用', cancel: '退出应用' })) return phone.app.restart()
  quitApp()
  phone.app.quit()
}
