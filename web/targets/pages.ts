import type { Month } from '@/core/format/month'
import type { ManagerRole } from '@/core/records/staff'
import type { AreaOpenings, PushOpening } from '@/core/router/openings'
import type { PageEntries } from '@/core/router/page-entries'
import { readFlag, readId, readList, readNumber, readOneOf, readRecord, readText, readTimestamp, type Reader } from '@/core/router/readers'
import type { KeptKey } from '@/core/storage'
import type { EpochMs, Id } from '@/core/wire'
import type { TargetKind } from './customer-targets/target-kinds'
import type { ShownEmployee } from './shown-employee'

declare module '@/core/router/pages' {
  interface Pages {
    targetIndex: {
      params: {
        shopId?: Id
        /** "KPI" if a notification about new targets opened the page. Their month is in `ext`. */
        module?: string
        ext?: { type?: string; year?: number; month?: number }
        /**
         * "targetPush" if the page was opened by a notification that an employee has reached a target. The fields below describe
         * that target.
         */
        fromType?: string
        departmentNo?: string
        userId?: Id
        positionNo?: string
        managerRole?: string
        kpiType?: string
      }
    }
    targetDetail: {
      params: {
        employeeInfos: ShownEmployee
        selectType?: TargetKind
        /** The month that is shown first; by default the current one. */
        month?: Month
      }
    }
    dayStatement: {
      params: {
        /** "1" for one day of an employee, "2" for a period of one or more shops. */
        type: '1' | '2'
        /** Allows choosing several shops. */
        shopCheckMore?: boolean
        shopId: Id[]
        departmentNo?: string
        userId?: Id
        position?: ManagerRole
        /** The period that is shown first, such as that of the figures on home. */
        startTime: EpochMs
        endTime: EpochMs
        /** The figure on home that opened the page. The ranking of employees starts with it. */
        key?: string
      }
    }
    report: {
      params: {
        shopId?: Id
        openAddReport?: boolean
      }
    }
    reportDetail: { params: { id: Id; reportType?: string; reportDateStart?: EpochMs; reportDateEnd?: EpochMs } }
    ranked: {
      params: {
        shopId?: Id
        startTime?: EpochMs
        endTime?: EpochMs
        /** Code of the KPI that is shown first. */
        kpiType?: string
      }
    }
  }
}

const readWholeEmployee = readRecord<ShownEmployee>({ userId: readId, shopId: readId, positionNo: readOneOf('FIRST', 'SECOND') })
const readEmployee: Reader<ShownEmployee> = given => {
  const employee = readWholeEmployee(given)
  return employee?.userId && employee.shopId ? employee : undefined
}

const readWholeMonth = readRecord<Month>({ year: readNumber, month: readNumber })
const readMonth: Reader<Month> = given => {
  const month = readWholeMonth(given)
  return month?.year && month.month ? month : undefined
}

/** Storage keys that are kept after signing out. */
export const targetKeptKeys: KeptKey[] = ['qyr_showDayStatementSetting']

export const targetPages = {
  targetIndex: {
    load: () => import('./department/target-index.vue'),
    reads: { shopId: readId, userId: readId, ext: readRecord({ type: readText, year: readNumber, month: readNumber }) },
  },
  targetDetail: {
    load: () => import('./customer-targets/target-detail.vue'),
    reads: { employeeInfos: readEmployee, selectType: readOneOf('cash', 'consume'), month: readMonth },
    needs: ['employeeInfos'],
  },
  dayStatement: {
    load: () => import('./statement/statement-page.vue'),
    reads: {
      type: readOneOf('1', '2'),
      shopCheckMore: readFlag,
      shopId: readList(readId),
      userId: readId,
      position: readOneOf('MERCHANT', 'SHOP', 'FIRST', 'SECOND'),
      startTime: readTimestamp,
      endTime: readTimestamp,
    },
    needs: ['type', 'shopId', 'startTime', 'endTime'],
  },
  report: { load: () => import('./staff-reports/report-page.vue'), reads: { shopId: readId, openAddReport: readFlag } },
  reportDetail: {
    load: () => import('./staff-reports/report-detail.vue'),
    reads: { id: readId, reportDateStart: readTimestamp, reportDateEnd: readTimestamp },
    needs: ['id'],
  },
  ranked: { load: () => import('./ranking/ranking-page.vue'), reads: { shopId: readId, startTime: readTimestamp, endTime: readTimestamp } },
} satisfies PageEntries

const openNewTargets: PushOpening = ({ payload: { module, shopId }, ext }) => ({ name: 'targetIndex', params: { module, shopId, ext } })

export const targetOpenings: AreaOpenings = {
  tiles: {
    kpi: (_, shopId) => ({ name: 'targetIndex', params: { shopId } }),
    addReport: (_, shopId) => ({ name: 'report', params: { shopId, openAddReport: true } }),
    report: (_, shopId) => ({ name: 'report', params: { shopId } }),
    // Doesn't pass the shop of the home page, because the ranking starts with the shops that the user has last chosen for it.
    ranked: () => ({ name: 'ranked' }),
  },
  pushes: {
    KPI_SET: openNewTargets,
    KPI_REMIND: openNewTargets,
    USER_KPI_CREATE: openNewTargets,
    USER_KPI_UPDATE: openNewTargets,
    KPI_DETAIL_FINISH({ payload, ext, user }) {
      const shopId = ext.shopId || payload.shopId || user.shopId
      const details = ext.positionNo === 'admin' ? {} : { ...ext, shopId }
      return { name: 'targetIndex', params: { ...details, fromType: 'targetPush' } }
    },
    KPI_DETAIL_MANAGER_REMIND: () => ({ name: 'targetIndex', params: { fromType: 'targetPush' } }),
    USER_REPORT: ({ ext: { id, ...report } }) => (id ? { name: 'reportDetail', params: { ...report, id } } : undefined),
  },
}
