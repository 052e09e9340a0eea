import { computed } from 'vue'
import { getReminders, markReminderSent } from '@/core/calls/reminders'
import { useModel } from '@/core/metadata/use-model'
import type { Reminder } from '@/core/records/reminder'
import { contentOf } from '@/core/request/content-of'
import { session } from '@/core/services'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { useSave } from '@/kit/requests/use-save'
import type { OpenedChat } from '../chat/opened-chat'
import { useDelivery, type Parcel } from '../sending/use-delivery'
import { readReminder } from './read-reminder'

/** The reminders of the user for a chat. One is done when the chat contains all of its messages. */
export function useReminders({ id: customerId }: OpenedChat) {
  const { answer, failure, load } = useLatest(
    async () => contentOf(await getReminders({ userId: session.wecomUserId(), customerId })), { of: 'reminder' })
  void load()

  const mallItems = useModel('mallItem')
  const findProduct = (id: unknown) => mallItems.value.find(item => String(item.id) === String(id))
  const toParcels = (reminder: Reminder): Parcel[] =>
    readReminder(reminder, findProduct).map((content, index) => ({ key: `${reminder.id}-${index}`, content }))
  const reminders = computed(() => answer.value?.map(reminder => ({ reminder, parcels: toParcels(reminder) })))

  const delivery = useDelivery()
  const { deliver, findUnsent } = delivery
  const { save: markSent } = useSave((id: Id) => markReminderSent({ id, status: 'SENDED' }))

  async function send({ id }: Reminder, parcels: Parcel[]) {
    const unsent = findUnsent(parcels)
    const isDone = unsent.length ? await deliver(unsent) : parcels.length > 0
    if (isDone) await markSent(id)
  }

  /** What the button of a reminder does next. */
  function nextStep(parcels: Parcel[]) {
    const { length } = findUnsent(parcels)
    return length === parcels.length ? '发送' : length ? '继续发送' : '标记为已发送'
  }

  return { reminders, failure, load, delivery, send, nextStep }
}
