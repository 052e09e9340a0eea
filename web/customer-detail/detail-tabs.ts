import { metadata } from '@/core/services'

/** A place on a customer's page; other pages and pushes name tabs by these codes. */
export interface DetailPlace {
  tab: number
  /** What the tab shows of several things, such as a kind of records. */
  view?: number
}

/** What a tab shows of several things, by the number that places name it with. */
export interface TabView {
  text: string
  key: number
}

export interface DetailTab {
  code: number
  label: string
  /** Only with this permission. */
  needs?: string
  /** Another tap on the tab offers these. */
  views?: TabView[]
}

/** In the order in which they stand on the page. */
const tabs: DetailTab[] = [
  { code: 0, label: '资料' },
]

export const visibleTabs = () => tabs.filter(({ needs }) => !needs || metadata.getConfig(needs))
