import { statement, type Statement } from '../records/statement'
import { parseStatement } from './parse-statement'
import { read } from '@/core/request/calls'
import { list } from '@/core/request/shape'
import type { CommaSeparated, EpochMs, YesNo } from '@/core/wire'

export interface StatementQuery {
  startTs: EpochMs
  endTs: EpochMs
  shopIdList: CommaSeparated
  departmentNo: string
  /** Positions and ids of employees, such as "FIRST_12,SECOND_15". */
  positionUserList: CommaSeparated
  type: 'USER' | 'SHOP'
  /**
   * "Y" counts only the work of these employees. Otherwise, an adviser's own request also counts the adviser's group, as on the home
   * page.
   */
  isOwnWork: YesNo
  /** Despite its name, "Y" leaves out bills without an amount. */
  isZeroVisible: YesNo
  /**
   * Despite their names, "Y" hides data: `isToLocalShopVisible` that of employees from other shops who help in these shops, and
   * `isToOtherShopVisible` that of these shops' employees who help in other shops.
   */
  isToLocalShopVisible: YesNo
  isToOtherShopVisible: YesNo
}

/** Loads the performance of employees or shops in a period. The result is a list with a single element. */
export const getStatement = read<StatementQuery, Statement[]>('GET /cashier/{merchantId}/daily_kpi_flow', {
  returns: list(statement),
  parse: parseStatement,
})
