import type { Ref } from 'vue'
import { createServiceLog, updateServiceLog } from '@/core/calls/service-logs'
import { contentOf } from '@/core/request/content-of'
import type { Id } from '@/core/wire'
import { createOnce, type Unanswered } from '@/kit/requests/create-once'

export type NewLog = Parameters<typeof createServiceLog>[0]

/**
 * Returns an object whose function `create` adds a service log and returns the reply, also if the server refuses to add the log. If there
 * is no response, `create` rejects and can be called again. If the log was added after all, `create` then updates this log or, if the user
 * has chosen another template, replaces it; if the server refuses that, `create` rejects. `unanswered` holds the request without a
 * response, so that it can be stored with the draft.
 */
export const logCreation = (unanswered: Ref<Unanswered<NewLog> | undefined>) =>
  createOnce<NewLog, Id>({
    unanswered,
    create: createServiceLog,
    async update(id, input, first) {
      // The template of an existing log can't be changed.
      const isReplaced = input.logTplCode !== first.logTplCode
      const { billId, billNo, billUserId, isVisible, content, consumeTime } = input
      contentOf(
        await updateServiceLog(
          isReplaced ? { id, status: 'DELETED' } : { id, billId, billNo, billUserId, isVisible, content, consumeTime },
        ),
      )
      return isReplaced ? undefined : id
    },
  })
