import type { PageEntries } from '@/core/router/page-entries'
import { session } from '@/core/services'
import type { KeptKey } from '@/core/storage'
import type { Id } from '@/core/wire'
import type { EventPageParams } from './event-list/use-event-list'
import type { TodoPageParams } from './todo-more/use-todo-list'

declare module '@/core/router/pages' {
  interface Pages {
    workBench: { params: { shopId?: Id } }
    eventList: { params: EventPageParams }
    todoMore: { params: TodoPageParams }
    /** Whose messages, of which shop; her own without. */
    pushMore: { params: { userNo?: string; shopId?: Id } }
  }
}

/** Which events have been completed by themselves: one record for each kind, person and merchant. */
function isCompletion(key: string) {
  const { mobile, merchantId } = session.lastChoice.read()
  return key.startsWith(`completion_${mobile}_${merchantId}_`)
}

/** What stays on the phone when she signs out. */
export const dashboardKeeps: KeptKey[] = [
  'QYR_crm_workSpace',
  'QYR_crm_commonUse',
  'homeModuleSort',
  'EDUCATIONAL_COOPERATION',
  'QYR_crm_advertList',
  'qyr_crm_system_upgrade',
  'qyr_crm_system_upgrade_since',
  isCompletion,
]

export const dashboardPages = {
  dashboard: () => import('./home/home-page.vue'),
  workBench: () => import('./workbench/workbench.vue'),
  eventList: () => import('./event-list/event-list.vue'),
  todoMore: () => import('./todo-more/todo-more.vue'),
  pushMore: () => import('./activity/activity.vue'),
} satisfies PageEntries
