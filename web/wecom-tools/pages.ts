import type { PageEntries } from '@/core/router/page-entries'
import { readTimestamp } from '@/core/router/readers'
import type { EpochMs } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    /** All from the link that WeCom has sent to the employee. */
    sopDetail: {
      params: {
        /** "MEMBER" for contacts, "GROUP" for groups. */
        type?: string
        /** The employee's id in WeCom. */
        userId?: string
        sopRuleId?: string
        sendTimeStart?: EpochMs
        sendTimeEnd?: EpochMs
      }
    }
  }
}

/** Reads the digits of a number that other systems may have written with separators. */
const readDigits = (given: unknown) => String(given ?? '').replace(/\D/g, '') || undefined

/** The pages that WeCom opens beside a chat or from its workbench, and the AI texts. */
export const wecomToolPages = {
  portrayal: () => import('./portrait/portrait-page.vue'),
  txtLibs: () => import('./scripts/script-library.vue'),
  sop: () => import('./reminders/reminder-page.vue'),
  sopDetail: {
    load: () => import('./reminders/reminder-detail.vue'),
    reads: {
      sopRuleId: readDigits,
      sendTimeStart: given => readTimestamp(readDigits(given)),
      sendTimeEnd: given => readTimestamp(readDigits(given)),
    },
  },
  conversationAI: () => import('./ai/ai-page.vue'),
} satisfies PageEntries
