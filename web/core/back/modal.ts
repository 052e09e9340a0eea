import { showModal, type ModalOptions } from '@/runtime/dialogs'

/** Asks a question that can be answered with yes: `if (await confirm('确认删除？')) …` */
export async function confirm(question: string | ModalOptions) {
  const answer = await showModal(typeof question === 'string' ? { content: question } : question)
  return answer.confirm
}
