import { statement, type Statement } from '../records/statement'
import { read } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, YesNo } from '@/core/wire'

export interface StatementQuery {
  startTs: EpochMs
  endTs: EpochMs
  shopIdList: CommaSeparated
  departmentNo: string
  /** Employees with their positions: "FIRST_12,SECOND_15". */
  positionUserList: CommaSeparated
  type: 'USER' | 'SHOP'
  /** Despite its name, "Y" leaves out bills without an amount. */
  isZeroVisible: YesNo
  /**
   * Despite their names, "Y" leaves out sales: of other shops' employees in these shops, or of these shops' employees in other
   * shops.
   */
  isToLocalShopVisible: YesNo
  isToOtherShopVisible: YesNo
}

/** Loads the performance of employees or shops in a period. The result is a list with a single element. */
export const getStatement = read<StatementQuery, Statement[]>('GET /cashier/{merchantId}/daily_kpi_flow', { returns: list(statement) })
