import { shallowReactive, watch } from 'vue'
import { onAppShow } from '@/runtime/app-events'
import { bus } from '@/runtime/bus'
import { usePageLife } from '@/runtime/page'

/** How often the records of each subject have changed since the app started. */
const changes = shallowReactive({
  action: 0,
  /** A text that the AI writes for the user. */
  aiText: 0,
  approval: 0,
  /** A customer's cards, courses and coupons. */
  asset: 0,
  attendance: 0,
  bill: 0,
  booking: 0,
  chat: 0,
  /** A WeChat or WeCom contact, and the customer it is linked to. */
  contact: 0,
  customer: 0,
  event: 0,
  invitation: 0,
  log: 0,
  message: 0,
  moment: 0,
  newContact: 0,
  /** The monthly plan of a beautician, adviser or shop. */
  plan: 0,
  /** A customer's answers to the merchant's forms. */
  profile: 0,
  /** Earnings from promotion, and their payout. */
  profit: 0,
  reminder: 0,
  report: 0,
  review: 0,
  script: 0,
  /** Shifts, holidays and what they are made of. */
  shift: 0,
  staff: 0,
  target: 0,
  userConfig: 0,
  wechatAccount: 0,
})
export type Subject = keyof typeof changes
const subjects = Object.keys(changes) as Subject[]

/** The subject of a socket event, by its `optType`. */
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

/** In milliseconds. A write and the socket event about it arrive together and cause one reload. */
const settles = 50
const reported = new Set<Subject>()

/** Reloads whatever shows these subjects. */
export function reportChange(...changed: Subject[]) {
  if (!reported.size) setTimeout(announce, settles)
  for (const subject of changed) reported.add(subject)
}

function announce() {
  for (const subject of reported) changes[subject]++
  reported.clear()
}

/** Calls `reload` when a subject has changed: at once, or when a covered page is shown again. */
export function onChange(of: Subject | Subject[], reload: () => unknown) {
  const life = usePageLife()
  const count = () => [of].flat().reduce((sum, subject) => sum + changes[subject], 0)
  let seen = count()
  watch(() => (life?.shown === false ? seen : (seen = count())), () => void reload())
}

/** Starts to report what colleagues change. Events may have been missed while the app was in the background or offline. */
export function followOthersChanges() {
  const reportAll = () => reportChange(...subjects)
  let wasOpen = false
  onAppShow(reportAll)
  bus.on('socket-open', () => {
    if (wasOpen) reportAll()
    wasOpen = true
  })
  bus.on('socket-event', ({ ext }) => {
    const subject = subjectsOfEvents[ext?.optType as ChangeEvent]
    if (subject) reportChange(subject)
  })
}
