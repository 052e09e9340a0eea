import { phone } from '../services'

/** Ends a start; the text is what the user reads, the cause is for the log. */
export class Fatal extends Error {
  constructor(text: string, cause?: unknown, public button: '退出应用' | '重启应用' = '退出应用', public title = '应用警告') {
    super(text, { cause })
  }
}

/** Gives what goes wrong in a step the text that the user reads. */
export const orSay = <Result>(text: string, step: Promise<Result>) =>
  step.catch((reason: unknown): never => {
    throw reason instanceof Fatal ? reason : new Fatal(text, reason)
  })

/** The last thing a start does when it can't show the app. */
export async function showError({ message, title, button }: Fatal, quitApp: () => void) {
  phone.dialogs.hideLoading()
  await phone.dialogs.modal({ title, content: message, confirm: button })
  if (button === '重启应用') return phone.app.restart()
  quitApp()
  phone.app.quit()
}
