import { showModal, type ModalOptions } from './dialogs'
import { usePageLife } from './page'
import { stack, type Page } from './stack'

/**
 * Asks a question and resolves with `true` for yes: `if (await confirm('确认删除？')) …`. `close` answers no. So does going back, unless
 * `closesOnBack` is `false`; set this if "no" has an effect of its own.
 */
export function confirm(question: string | ModalOptions, page?: Page) {
  const modal = showModal({ closesOnBack: true, ...(typeof question === 'string' ? { content: question } : question) }, page)
  return Object.assign(
    modal.then(answer => answer.confirm),
    { close: modal.close },
  )
}

/**
 * Returns a function like `confirm`, for questions that follow a response. If the user has opened another page in the meantime, the question
 * waits until the component's page is visible again. If that page has been closed, the answer is no.
 */
export function usePageConfirm() {
  const page = usePageLife()?.page
  return async (question: string | ModalOptions) => (!page || stack.includes(page)) && confirm(question, page)
}
