import { computed } from 'vue'
import { getReminders, markReminderSent } from '../calls/reminders'
import { useModel } from '@/core/metadata/use-model'
import type { Reminder } from '../records/reminder'
import { contentOf } from '@/core/request/content-of'
import { session } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import type { OpenedChat } from '../beside-chat/opened-chat'
import { useDelivery, type OutgoingMessage } from '../sending/use-delivery'
import { readReminder } from './read-reminder'

/** Loads the user's reminders for a chat, and sends their messages. A reminder is done when all its messages have been sent. */
export function useReminders({ id: customerId }: OpenedChat) {
  const { answer, failure, load } = useLatest(async () => contentOf(await getReminders({ userId: session.wecomUserId(), customerId })), {
    of: 'reminder',
  })
  void load()

  const mallItems = useModel('mallItem')
  const findProduct = (id: unknown) => mallItems.value.find(item => String(item.id) === String(id))
  const toMessages = (reminder: Reminder): OutgoingMessage[] =>
    readReminder(reminder, findProduct).map((content, index) => ({ key: `${reminder.id}-${index}`, content }))
  const reminders = computed(() => answer.value?.map(reminder => ({ reminder, messages: toMessages(reminder) })))

  const delivery = useDelivery()
  const { deliver, findUnsent } = delivery
  const { save: markSent } = useSave((id: Id) =>
    markReminderSent({ id, status: 'SENDED' }).catch(reason => {
      throw { ...reason, message: '消息已发送，但提醒状态可能未更新' }
    }),
  )

  async function sendReminder({ id }: Reminder, messages: OutgoingMessage[]) {
    const unsent = findUnsent(messages)
    const isDone = unsent.length ? await deliver(unsent) : messages.length > 0
    if (isDone) await markSent(id)
  }

  function sendButtonText(messages: OutgoingMessage[]) {
    const { length } = findUnsent(messages)
    return length === messages.length ? '发送' : length ? '继续发送' : '标记为已发送'
  }

  return { reminders, failure, load, delivery, sendReminder, sendButtonText }
}
