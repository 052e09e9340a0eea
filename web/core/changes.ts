import { ref, shallowRef, watch } from 'vue'
import { onAppHide, onAppShow } from '@/runtime/app-events'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'
import type { SocketMessage } from './socket'
import type { Id } from './wire'

/**
 * The kinds of data that can change. Requests and socket events name the subjects that they change, and `onChange` names those that a
 * component shows.
 */
const subjects = [
  'action',
  'aiText',
  'approval',
  /** A customer's membership cards, packages and coupons. */
  'asset',
  'attendance',
  'bill',
  'booking',
  'chat',
  /** A WeChat or WeCom contact, or the link between a contact and a customer. */
  'contact',
  'customer',
  'event',
  'invitation',
  'log',
  'message',
  'moment',
  'newContact',
  'plan',
  'profile',
  'profit',
  'reminder',
  'report',
  'review',
  'script',
  'shift',
  'staff',
  'target',
  'userConfig',
  'wechatAccount',
] as const
export type Subject = (typeof subjects)[number]

/** Shops whose records are shown: ids, or the text with which they are requested, such as "11,12". All shops if there is none. */
export type ShownShops = Id | readonly Id[] | string | null | undefined

interface Change {
  subject: Subject
  /** Shop of the changed record. `undefined` if the change can concern any shop. */
  shopId?: Id
}

/** Maps the `optType` of a socket event to the subject that has changed. */
const subjectsOfEvents = {
  ACCOUNT: 'wechatAccount',
  ACTION: 'action',
  APPROVAL: 'approval',
  ASSET: 'asset',
  ATTENDANCE: 'attendance',
  BILL: 'bill',
  CONTACT: 'contact',
  CUSTOMER: 'customer',
  EVENT: 'event',
  INVITATION: 'invitation',
  LOG: 'log',
  MESSAGE: 'message',
  MOMENT: 'moment',
  PLAN: 'plan',
  PROFILE: 'profile',
  PROFIT: 'profit',
  READ: 'chat',
  RECEIVE: 'chat',
  REMINDER: 'reminder',
  REPORT: 'report',
  RESERVATION: 'booking',
  REVIEW: 'review',
  REVOK: 'chat',
  SCRIPT: 'script',
  SEND: 'chat',
  SHIFT: 'shift',
  STAFF: 'staff',
  TARGET: 'target',
} satisfies Record<string, Subject>
export type ChangeEvent = keyof typeof subjectsOfEvents

/** Milliseconds in which the user's own changes are collected. A write and the socket event about it should cause only one reload. */
const ownDelay = 50
/** Milliseconds in which the changes of colleagues are collected, so that frequent changes cause few reloads. */
const othersDelay = 2000

const reported = shallowRef<Change[]>([])
let collected: Change[] = []
let timer: ReturnType<typeof setTimeout> | undefined
let reportTime = Infinity
let isInBackground = false

/**
 * Reports changes within `delay` milliseconds, together with all others that have been collected by then. If the app is in the background
 * at that time, they are dropped, because everything is loaded again when the app returns.
 */
function reportWithin(changes: Change[], delay: number) {
  collected.push(...changes)
  const time = performance.now() + delay
  if (time >= reportTime) return
  reportTime = time
  clearTimeout(timer)
  timer = setTimeout(() => {
    reportTime = Infinity
    if (!isInBackground) reported.value = collected
    collected = []
  }, delay)
}

const allChanges = subjects.map(subject => ({ subject }))

/**
 * Reports that the user has changed data about these subjects. After a short delay, everything that shows them reloads; covered pages
 * reload when they are visible again.
 */
export const reportChange = (...changed: Subject[]) =>
  reportWithin(
    changed.map(subject => ({ subject })),
    ownDelay,
  )

export const reportAllChanges = () => reportWithin(allChanges, ownDelay)

/** Whether a shop is among the `shown` ones. All shops are shown if `shown` is empty or contains only head office (0 or -1). */
function isOfShop(shown: ShownShops, shopId: Id) {
  const ids = String(shown ?? '')
    .split(',')
    .map(Number)
    .filter(id => id > 0)
  return !ids.length || ids.includes(shopId)
}

/**
 * Calls `reload` after a change of one of the subjects `of`. If another page covers the component's page, waits until the component's page
 * is visible again. `shops` returns the shops whose records the component shows; colleagues' changes in other shops are ignored.
 */
export function onChange(of: Subject | Subject[], reload: () => unknown, shops?: () => ShownShops) {
  const life = usePageLife()
  const isOutdated = ref(false)
  const shown = [of].flat()
  watch(
    reported,
    changes => {
      isOutdated.value ||= changes.some(({ subject, shopId }) => shown.includes(subject) && (!shopId || isOfShop(shops?.(), shopId)))
    },
    { flush: 'sync' },
  )
  watch(
    () => isOutdated.value && life?.shown !== false,
    isDue => {
      if (!isDue) return
      isOutdated.value = false
      void reload()
    },
  )
}

function subjectsOf({ ext }: SocketMessage): readonly Subject[] {
  const type = ext?.optType
  if (!type || type === 'SYNC') return []
  if (Object.hasOwn(subjectsOfEvents, type)) return [subjectsOfEvents[type as ChangeEvent]]
  return ext.wechatHistory || ext.customerWechatId ? ['chat'] : subjects
}

function reportEvent(event: SocketMessage) {
  const shopId = Number(event.shopId) || undefined
  const changes = subjectsOf(event).map(subject => ({ subject, shopId }))
  if (changes.length) reportWithin(changes, othersDelay)
}

/**
 * Starts reporting changes by other employees, which the server announces through the socket. When the app returns from the background or
 * is online again, all data is loaded again within two seconds. After an interruption of the socket, this happens when it opens again.
 */
export function followOthersChanges() {
  /** Whether the app may have missed changes. */
  let hasGap = false
  /**
   * Called when the app returns to the foreground or is online again. Reports everything as changed after `othersDelay`, or earlier if the
   * socket opens.
   */
  function reportGap() {
    hasGap = true
    reportWithin(allChanges, othersDelay)
  }
  onAppHide(() => (isInBackground = true))
  onAppShow(() => {
    isInBackground = false
    reportGap()
  })
  window.addEventListener('online', reportGap)
  bus.on('socket-error', () => (hasGap = true))
  bus.on('socket-open', () => {
    if (hasGap) reportAllChanges()
    // From now on, the socket only opens after the connection was interrupted.
    hasGap = true
  })
  bus.on('socket-event', reportEvent)
}
