import { todoParams } from './todo-list/todo-params'
import { isHeadOffice } from '@/core/metadata/roles'
import type { SignedInUser } from '@/core/records/staff'
import type { AreaOpenings } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import type { ParamsOf } from '@/core/router/pages'
import { readId, readRecord, readTimestamp } from '@/core/router/readers'
import { session } from '@/core/services'
import type { KeptKey } from '@/core/storage'
import type { Id } from '@/core/wire'
import { selectionReaders } from '@/salon/shop-bar/selection-params'
import type { EventPageParams } from './event-list/use-event-list'
import type { TodoPageParams } from './todo-list/use-todo-list'

declare module '@/core/router/pages' {
  interface Pages {
    workBench: { params: { shopId?: Id } }
    eventList: { params: EventPageParams }
    todoMore: { params: TodoPageParams }
    /** Employee and shop whose notifications are shown. By default the user's own. */
    pushMore: { params: { userNo?: string; shopId?: Id } }
    pushRedirect: { params: { query: { msgId: Id } } }
  }
}

function isFinishedNoticeKey(key: string) {
  const { mobile, merchantId } = session.lastChoice.read()
  return key.startsWith(`completion_${mobile}_${merchantId}_`)
}

export const dashboardKeptKeys: KeptKey[] = [
  'QYR_crm_workSpace',
  'QYR_crm_commonUse',
  'homeModuleSort',
  'EDUCATIONAL_COOPERATION',
  'QYR_crm_advertList',
  'qyr_crm_system_upgrade',
  'qyr_crm_system_upgrade_since',
  isFinishedNoticeKey,
]

export const dashboardPages = {
  dashboard: () => import('./home/home-page.vue'),
  workBench: { load: () => import('./workbench/workbench.vue'), reads: { shopId: readId } },
  eventList: { load: () => import('./event-list/event-list.vue'), reads: selectionReaders, needs: ['module'] },
  todoMore: { load: () => import('./todo-list/todo-more.vue'), reads: { shopId: readId, sendTime: readTimestamp } },
  pushRedirect: {
    load: () => import('./notifications/push-redirect.vue'),
    reads: { query: readRecord<{ msgId: Id }>({ msgId: readId }) },
    needs: ['query'],
  },
  pushMore: { load: () => import('./notifications/notification-list.vue'), reads: { shopId: readId } },
} satisfies PageEntries

/** Returns the parameters of the notifications page. Users of head office see their notifications from all shops. */
export const messageParams = ({ no = '', managerRole }: SignedInUser, shopId?: Id): ParamsOf<'pushMore'> =>
  isHeadOffice(managerRole) ? { userNo: no } : { userNo: no, shopId }

export const dashboardOpenings: AreaOpenings = {
  tiles: {
    userPush: (user, shopId) => ({ name: 'pushMore', params: messageParams(user, shopId) }),
    todoMore: (user, shopId) => ({ name: 'todoMore', params: todoParams(user, shopId) }),
  },
  pushes: {
    // Opens the to-dos of the day on which the notification was sent.
    TODO_ACTION({ payload: { shopId, userNo, actionTime, sendTime }, user }) {
      const own = todoParams(user, shopId || user.shopId)
      return {
        name: 'todoMore',
        params: { ...own, ...(userNo && { userNo: String(userNo) }), actionTime, sendTime: readTimestamp(sendTime) },
      }
    },
  },
}
