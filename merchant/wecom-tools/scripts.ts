/*
 * Holds each salon's message library, which the demo step fills and the script endpoints read and
 * change. Scripts and materials point to their group through `groupNo`.
 */
import type { CouponActivity, Material, Script, ScriptGroup, ScriptPartKind } from '@/wecom-tools/records/script'
import { perSalon, type Salon } from '../salon/salon'
import { firstId, Table } from '../salon/table'

type Grouped<Row> = Row & { groupNo: string }

/**
 * All three tables start from the same id, so an id identifies a row only within its own table.
 */
export const scriptsOf = perSalon(({ id }) => ({
  groups: [] as (ScriptGroup & { kind: 'script' | ScriptPartKind })[],
  scripts: new Table<Grouped<Script>>(firstId(id)),
  materials: new Table<Grouped<Material>>(firstId(id)),
  couponActivities: new Table<CouponActivity>(firstId(id)),
}))

export const listScripts = (salon: Salon, groupNo?: string) => scriptsOf(salon).scripts.where(each => !groupNo || each.groupNo === groupNo)
