import { statement, type Statement } from '../records/statement'
import { read } from '../request/calls'
import { list } from '../request/shape'
import type { EpochMs, YesNo } from '../wire'

export interface StatementQuery {
  startTs: EpochMs
  endTs: EpochMs
  /** Ids, joined with commas. */
  shopIdList: string
  departmentNo: string
  /** Employees in one of their positions, joined with commas: "FIRST_12,SECOND_15". */
  positionUserList: string
  /** Whether the figures are of employees or of whole shops. */
  type: 'USER' | 'SHOP'
  /** "Y" hides bills without an amount. */
  isZeroVisible: YesNo
  /** "Y" hides what employees of other shops did here, and what employees of these shops did elsewhere. */
  isToLocalShopVisible: YesNo
  isToOtherShopVisible: YesNo
}

/** The performance of a period, in a list with one element. */
export const getStatement = read<StatementQuery, Statement[]>('GET /cashier/{merchantId}/daily_kpi_flow', { returns: list(statement) })
