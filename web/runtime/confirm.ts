import { showModal, type ModalOptions } from './dialogs'

/** Asks a question and resolves with `true` for yes: `if (await confirm('确认删除？')) …`. `close` answers no. */
export function confirm(question: string | ModalOptions) {
  const modal = showModal(typeof question === 'string' ? { content: question } : question)
  return Object.assign(
    modal.then(answer => answer.confirm),
    { close: modal.close },
  )
}
