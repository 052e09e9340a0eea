import { showModal, type ModalOptions } from '@/runtime/dialogs'
import { holdBack } from './back-stack'

/** Asks in a dialog. While it is open the back key neither closes what lies below nor leaves the page. */
export function showModalCounted(options: ModalOptions) {
  const release = holdBack()
  return showModal(options).finally(release)
}

/** Asks a question that can be answered with yes: `if (await confirm('确认删除？')) …` */
export async function confirm(question: string | ModalOptions) {
  const answer = await showModalCounted(typeof question === 'string' ? { content: question } : question)
  return answer.confirm
}
