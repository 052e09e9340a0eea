import { shallowReactive, watch } from 'vue'
import { onAppShow } from '@/runtime/app-events'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'
import type { SocketMessage } from './socket'

/** Counts the changes of each subject since the start of the app. */
const changes = shallowReactive({
  action: 0,
  aiText: 0,
  approval: 0,
  /** A customer's membership cards, packages and coupons. */
  asset: 0,
  attendance: 0,
  bill: 0,
  booking: 0,
  chat: 0,
  /** A WeChat or WeCom contact, or the link between a contact and a customer. */
  contact: 0,
  customer: 0,
  event: 0,
  invitation: 0,
  log: 0,
  message: 0,
  moment: 0,
  newContact: 0,
  plan: 0,
  profile: 0,
  profit: 0,
  reminder: 0,
  report: 0,
  review: 0,
  script: 0,
  shift: 0,
  staff: 0,
  target: 0,
  userConfig: 0,
  wechatAccount: 0,
})
export type Subject = keyof typeof changes
const subjects = Object.keys(changes) as Subject[]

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

/** Milliseconds in which changes are collected. A write and the socket event about it should cause only one reload. */
const reloadDelay = 50
const changedSubjects = new Set<Subject>()

/** Reloads all data about these subjects. */
export function reportChange(...changed: Subject[]) {
  if (!changedSubjects.size) setTimeout(countChanges, reloadDelay)
  for (const subject of changed) changedSubjects.add(subject)
}

/** Counts a change for each changed subject. Loaders watch these counts and load again. */
function countChanges() {
  for (const subject of changedSubjects) changes[subject]++
  changedSubjects.clear()
}

/** Calls `reload` when one of the subjects has changed. While another page covers this page, it waits. */
export function onChange(of: Subject | Subject[], reload: () => unknown) {
  const life = usePageLife()
  const count = () => [of].flat().reduce((sum, subject) => sum + changes[subject], 0)
  let seen = count()
  watch(
    () => (life?.shown === false ? seen : (seen = count())),
    () => void reload(),
  )
}

/** Reloads everything that was loaded for any subject. */
export const reportAllChanges = () => reportChange(...subjects)

/** Minimum time in milliseconds between two reloads of all data that are caused by socket events of unknown types. */
const fullReloadInterval = 5000
let nextFullReload = 0
let fullReloadTimer: ReturnType<typeof setTimeout> | undefined

/**
 * Reloads all data after a socket event of an unknown type, at most once per `fullReloadInterval`. Further events in this interval cause
 * one more reload when it ends.
 */
function reportUnknownChange() {
  // Browsers convert delays to 32 bits, so a very negative one could become a wait of days.
  const delay = Math.max(0, nextFullReload - Date.now())
  fullReloadTimer ??= setTimeout(() => {
    fullReloadTimer = undefined
    nextFullReload = Date.now() + fullReloadInterval
    reportAllChanges()
  }, delay)
}

/** Reloads the data that a socket event is about, or all data if the type of the event isn't known. */
function reportEvent({ ext }: SocketMessage) {
  const type = ext?.optType
  // "SYNC" reports no change.
  if (!type || type === 'SYNC') return
  if (Object.hasOwn(subjectsOfEvents, type)) reportChange(subjectsOfEvents[type as ChangeEvent])
  else if (ext.wechatHistory || ext.customerWechatId) reportChange('chat')
  else reportUnknownChange()
}

/**
 * Starts reporting changes by other employees, which the server announces through the socket. Reloads everything after the app was
 * in the background or without a connection.
 */
export function followOthersChanges() {
  /** Whether the app may have missed changes, so that everything is reloaded when the socket opens. */
  let hasGap = false
  onAppShow(reportAllChanges)
  window.addEventListener('online', reportAllChanges)
  bus.on('socket-error', () => (hasGap = true))
  bus.on('socket-open', () => {
    if (hasGap) reportAllChanges()
    // If the socket opens another time, the connection was interrupted.
    hasGap = true
  })
  bus.on('socket-event', reportEvent)
}
