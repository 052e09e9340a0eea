import type { PageEntries } from '@/core/router/page-entries'

declare module '@/core/router/pages' {
  interface Pages {
    auditTodo: { params: AuditOpening }
    auditReserve: { params: AuditOpening }
  }
}

/** The shop and the days that an audit begins with: `{"ps":{"shopId":3,"startTime":…,"endTime":…}}`. */
interface AuditOpening {
  backParams?: string
}

/** What staff write about visits, and what managers look through. */
export const serviceLogPages: PageEntries = {
  auditTodo: () => import('./audit/todos/audit-todo.vue'),
  auditReserve: () => import('./audit/bookings/audit-reserve.vue'),
}
