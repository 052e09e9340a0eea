import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readId, readJson, readNumber } from '@/core/router/readers'
import type { EpochMs, Id } from '@/core/wire'

declare module '@/core/router/pages' {
  interface Pages {
    wechatList: {
      params: {
        /** The initial filter: "total", "bind", "unbind", "lose" or "unLose". */
        optType?: string
        /** The shop whose contacts are listed. A negative id stands for the user's own contacts. */
        shopInfo?: { id: Id | string; name?: string }[]
      }
    }
    addCustomer: { params: { taskId?: Id } }
    /** These parameters are in the link that WeCom sends to the employee. */
    sopDetail: {
      params: {
        /** "MEMBER" for messages to contacts, "GROUP" for messages to groups. */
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

/** Removes everything except digits, because other systems may write numbers with separators. */
const readDigits = (given: unknown) => String(given ?? '').replace(/\D/g, '') || undefined

export const wecomToolPages = {
  portrayal: () => import('./portrait/portrait-page.vue'),
  regMem: () => import('./registration/registration-page.vue'),
  wechatList: { load: () => import('./friends/friends-page.vue'), reads: { shopInfo: readJson } },
  addCustomer: { load: () => import('./new-contacts/new-contacts-page.vue'), reads: { taskId: given => readId(readDigits(given)) } },
  txtLibs: () => import('./scripts/script-library.vue'),
  sop: () => import('./reminders/reminder-page.vue'),
  sopDetail: {
    load: () => import('./reminders/reminder-detail.vue'),
    reads: {
      sopRuleId: readDigits,
      sendTimeStart: given => readNumber(readDigits(given)),
      sendTimeEnd: given => readNumber(readDigits(given)),
    },
  },
  conversationAI: () => import('./ai-texts/ai-page.vue'),
} satisfies PageEntries

export const wecomToolOpenings: AreaOpenings = { tiles: { conversationAI: () => ({ name: 'conversationAI' }) } }
