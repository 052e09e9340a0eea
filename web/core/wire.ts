/** Records as the merchant's server sends and takes them. Amounts are fen, times epoch milliseconds, flags "Y" or "N". */

declare const unit: unique symbol
/** Hundredths of a yuan, as amounts travel. */
export type Fen = number & { readonly [unit]?: 'fen' }
/** Yuan, as amounts are shown. `fenToYuan` and `yuanToFen` lead from one to the other. */
export type Yuan = number & { readonly [unit]?: 'yuan' }
export type EpochMs = number
export type YesNo = 'Y' | 'N'
export type Id = number

/** The body of every answer; `code` "SUCCESS" means success, any other word a refusal that `message` explains. */
export interface Reply<Content = unknown> {
  code: string
  message?: string
  content: Content
  count?: number
  success?: boolean
  /** When the server answered. */
  timestamp?: EpochMs
  /** Version stamps of the merchant's configuration, by model. */
  metaTs?: Record<string, number>
}

export type PositionNo = 'FIRST' | 'SECOND'
/** What the signed-in person works as: head office, shop owner, adviser, beautician. It decides which data she may see. */
export type ManagerRole = 'MERCHANT' | 'SHOP' | PositionNo

export interface UserLevel {
  positionNo: PositionNo
  no: string
  name: string
  departmentNo: string
}

/** What a sign-in, a refreshed session and a sign-in through WeCom are answered with. */
export interface LoginContent {
  jwt: { access_token: string; refresh_token: string; expires_in: number }
  authority: PermissionMap
  shopAssigned?: Id[]
  merchantId: Id
  /** The account, which can hold staff users at several merchants. */
  id: Id
  userId: Id
  userName: string
  userNo?: string
  shopId?: Id
  levels?: UserLevel[]
}

/** Permission codes, on or off; `<code>_day` holds a number that belongs to the code. */
export type PermissionMap = Record<string, boolean | number>

export interface SignedInUser {
  accountId?: Id
  id?: Id
  name?: string
  no?: string
  merchantId?: Id
  shopId?: Id
  levels?: UserLevel[]
  managerRole?: ManagerRole
  /** Present once the staff record has been read. */
  status?: string
  mobile?: string
  avatar?: string
  /** What she says of herself to customers and colleagues: up to four words, and some lines. */
  label?: string[]
  introduction?: string
  departmentNo?: string
  versionTheme?: string
  /** Her identity in the mini program, which may speak for her. */
  mpOpenid?: string
  shopAssigned?: Id[]
  /** The group that an adviser leads or a beautician works in, and the staff numbers of an adviser's group. */
  groupNo?: string
  groupUserNos?: string[]
  /** Whether customers book her. */
  isReservation?: YesNo
}

/** A staff user of an account, as the choice of merchant and role offers her. */
export interface AccountUser {
  userId: Id
  userName: string
  /** Absent for head office. */
  shopId?: Id
  shopName?: string
  userLevels?: UserLevel[]
}

export interface AccountMerchant {
  merchantId: Id
  merchantName: string
  users?: AccountUser[]
}

/** One role an account may sign in as: a staff user, or one of her positions. */
export interface UserPickerEntry extends AccountUser {
  merchantId?: Id
  merchantName?: string
  mobile?: string
  levelName?: string
  levelNo?: string
  departmentNo?: string
  positionNo?: PositionNo
}

/** The last choice at sign-in; the next one, the refresh and the role of a user with several positions start from it. */
export interface LastLoginInfo extends Partial<UserPickerEntry> {
  timer?: EpochMs
}

export interface Shop {
  id: Id
  name: string
  no?: string
}

/** A push as the phone hands it over, and as the server lists it. */
export interface PushPayload {
  module?: string
  shopId?: Id
  title?: string
  content?: string
  text?: string
  ext?: { type?: string; [field: string]: unknown }
  [field: string]: unknown
}

type Switches = Record<string, boolean>

/** What one person has chosen to see on her home page. Keys that nobody here knows travel along. */
export interface DashboardConfig {
  userId?: Id
  dashboardComponentOrder?: string[]
  /** The figures of the section "业绩". */
  dashboardKpi?: Switches
  dashboardModule?: Switches
  dashboardReport?: Switches
  /** The kinds of the section "事件". */
  dashboardEvent?: Switches
  push?: Switches
  dashboardTodo?: string
  /** Which tables of the six phases she keeps. */
  dashboardVi?: Switches
  [key: string]: unknown
}

/** A day at work, with each time she came and went. */
export interface AttendanceDay {
  attendanceRecords?: { checkInTime?: EpochMs; checkOutTime?: EpochMs }[]
}

/** What a month and its last day have brought: fields such as `totalCash` and `todayCash`, all in hundredths, counts too. */
export type KpiTotals = Record<string, number | undefined>

/** A remark that a colleague has put under a service log. */
export interface LogAnnotation {
  id: Id
  logId: Id
  shopId?: Id
  content?: string
  /** Paths of pictures. */
  imgs?: string[]
  status: 'NORMAL' | 'DELETE'
  createUser: { id: Id; name: string }
  createTs: EpochMs
}
