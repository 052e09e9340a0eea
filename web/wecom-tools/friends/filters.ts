import type { WeComContactQuery } from '@/core/records/wecom'
import type { CustomerClass } from '@/core/records/customer-class'
import type { Id, YesNo } from '@/core/wire'
import { contactScope } from '@/salon/wecom-contacts/contact-scope'

export interface ChosenTags {
  classes: string[]
  tags: string[]
  weComTags: string[]
}
export const noTags = (): ChosenTags => ({ classes: [], tags: [], weComTags: [] })

export interface FriendFilter {
  /** The shop whose contacts are listed; `undefined` for the user's own contacts. */
  shopId?: Id
  isLinked?: YesNo
  hasLeft?: YesNo
  sort: number
  tags: ChosenTags
  keyword: string
}

export const linkChoices: { text: string; value?: YesNo }[] = [
  { text: '全部' },
  { text: '已绑定', value: 'Y' },
  { text: '未绑定', value: 'N' },
]
export const leftChoices: { text: string; value?: YesNo }[] = [
  { text: '全部' },
  { text: '已流失', value: 'Y' },
  { text: '未流失', value: 'N' },
]

/** The orders that the user can choose. The first one is the default. */
export const sorts: (Required<Pick<WeComContactQuery, 'orderColumn' | 'orderSorts'>> & { text: string })[] = [
  { text: '上次到店时间从远到近', orderColumn: 'LAST_SERVICE_TIME', orderSorts: 'ASC' },
  { text: '上次到店时间从近到远', orderColumn: 'LAST_SERVICE_TIME', orderSorts: 'DESC' },
  { text: '现金总额从多到少', orderColumn: 'CONSUME_TOTAL', orderSorts: 'DESC' },
  { text: '现金总额从少到多', orderColumn: 'CONSUME_TOTAL', orderSorts: 'ASC' },
  { text: '添加时间从近到远', orderColumn: 'CREATE_TS', orderSorts: 'DESC' },
  { text: '添加时间从远到近', orderColumn: 'CREATE_TS', orderSorts: 'ASC' },
]

export const startFilter = (): FriendFilter => ({ sort: 0, tags: noTags(), keyword: '' })

/** The filters of the links on the home page, by the `optType` of the link. */
const presets: Record<string, Partial<FriendFilter>> = {
  bind: { isLinked: 'Y' },
  unbind: { isLinked: 'N' },
  lose: { hasLeft: 'Y' },
  unLose: { hasLeft: 'N' },
}
export const readPreset = (name = '') => (Object.hasOwn(presets, name) ? presets[name]! : {})

export const readLastFilter = ({ isBind, deletedStatus, shopId }: WeComContactQuery): Partial<FriendFilter> => ({
  shopId,
  ...(deletedStatus ? { hasLeft: deletedStatus } : { isLinked: isBind }),
})

/**
 * Converts a filter to the server's query. Without a shop, the query is for the contacts of `weComUserId` or, if this is empty, of the
 * signed-in user. Tags and classes are left out unless the filter is limited to linked contacts.
 */
export function toQuery(filter: FriendFilter, weComUserId: string, classes: readonly CustomerClass[]): WeComContactQuery {
  const { text: _, ...order } = sorts[filter.sort]!
  const tags = filter.isLinked === 'Y' ? filter.tags : noTags()
  const isStage = (code: string) => classes.some(each => each.code === code && each.typeCode === 'STAGE')
  const fields = {
    keyword: filter.keyword,
    stage: tags.classes.filter(isStage).join(),
    classifyCodes: tags.classes.filter(code => !isStage(code)).join(),
    qyrTags: tags.tags.join(),
    weComTags: tags.weComTags.join(),
    isBind: filter.isLinked,
    deletedStatus: filter.hasLeft,
  }
  const given = Object.fromEntries(Object.entries(fields).filter(([, value]) => value))
  return { ...contactScope(filter.shopId, weComUserId), ...given, ...order }
}
