import type { Ref } from 'vue'
import { createServiceLog, getServiceLogs, updateServiceLog } from '@/core/calls/service-logs'
import type { ServiceLog } from '@/core/records/service-log'
import { contentOf } from '@/core/request/content-of'
import { metadata } from '@/core/services'
import type { EpochMs, Id } from '@/core/wire'
import { createOnce } from '@/kit/requests/create-once'
import { readLogItem } from '@/salon/item-form/log-items'

export type NewLog = Parameters<typeof createServiceLog>[0]

const answersOf = ({ content }: Pick<ServiceLog, 'content'>) => JSON.stringify(content.map(item => readLogItem(item).answer))

/** Finds a new log that the server has stored although the response was lost. `start` is when the user began to write the log. */
export async function findSentLog(sent: NewLog, start: EpochMs): Promise<ServiceLog | undefined> {
  const { customerId, customerShopId: shopId, logTplCode } = sent
  const logs = contentOf(await getServiceLogs({ customerId, shopId, logTplCode, pageNum: 1, pageSize: 20 }))
  return logs.find(
    log =>
      log.createUser.id === metadata.getMuser().id
      && (log.createTs ?? 0) >= start
      && (log.billId || null) === sent.billId
      && answersOf(log) === answersOf(sent),
  )
}

/**
 * Returns `create`, which adds a service log. If it is called again after a lost response, it updates the log that was created.
 * `unconfirmed` is the log whose response was lost. `getStart` returns when the user began to write it.
 */
export function logCreation(unconfirmed: Ref<NewLog | undefined>, getStart: () => EpochMs) {
  return createOnce<NewLog, Id>({
    unconfirmed,
    // The server doesn't return the new log's id, and only `update` needs it.
    create: async input => ({ ...(await createServiceLog(input)), content: 0 }),
    find: async sent => (await findSentLog(sent, getStart()))?.id,
    async update(id, input, before) {
      if (input.logTplCode === before.logTplCode) {
        const { billId, billNo, billUserId, isVisible, content, consumeTime } = input
        contentOf(await updateServiceLog({ id, billId, billNo, billUserId, isVisible, content, consumeTime }))
      } else {
        // The template of an existing log can't be changed.
        contentOf(await updateServiceLog({ id, status: 'DELETED' }))
        contentOf(await createServiceLog(input))
      }
      return id
    },
  })
}
