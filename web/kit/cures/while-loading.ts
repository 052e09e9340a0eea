import { message } from '@/core/services'

/** Shows the loading dialog until something has been answered, and answers that: `await whileLoading(getBill(id))`. */
export function whileLoading<Answer>(asked: Promise<Answer>, title?: string) {
  message.showLoading(title ? { title } : {})
  return asked.finally(() => message.hideLoading())
}
