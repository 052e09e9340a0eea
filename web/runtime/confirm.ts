import { showModal, type ModalOptions } from './dialogs'
import { usePageLife } from './page'
import { stack, type Page } from './stack'

/**
 * Asks a question and resolves with `true` for yes and `false` for no: `if (await confirm('确认删除？')) …`. The returned promise has a function
 * `close`, which answers no. Going back also answers no, unless `closesOnBack` is `false`; set this if "no" has an effect of its own.
 */
export function confirm(question: string | ModalOptions, page?: Page) {
  const modal = showModal({ closesOnBack: true, ...(typeof question === 'string' ? { content: question } : question) }, page)
  return Object.assign(
    modal.then(answer => answer.confirm),
    { close: modal.close },
  )
}

/**
 * Returns a function like `confirm`, for questions that follow a response. If another page covers the component's page by then, the
 * question waits until the component's page is visible again. If the component's page has been closed, resolves with `false` without
 * asking.
 */
export function usePageConfirm() {
  const page = usePageLife()?.page
  return async (question: string | ModalOptions) => (!page || stack.includes(page)) && confirm(question, page)
}
