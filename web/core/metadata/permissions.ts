import { metadata } from '../services'
import { hasPermission } from './permission-map'

/** Every permission by what it allows, with the server's code for it. */
export const permissionCodes = {
  // Customers
  /** In full; also to call them and to change them. */
  seeMobileNumbers: 'GK101',
  /** A restriction: hides every digit, even from users who can `seeMobileNumbers`. */
  seeOnlyMaskedMobileNumbers: 'GK1010',
  setCustomerClasses: 'GK102',
  setCustomerTags: 'GK103',
  seeCustomerTags: 'MGK042',
  setCustomerGrades: 'YX103',
  /** Also to make invalid customers valid again. */
  setCustomersInvalid: 'GK104',
  /** Basic data and the usual time between visits. */
  editCustomers: 'GK105',
  assignCustomersToStaff: 'GK106',
  setCustomersDepartment: 'GK126',
  setCustomersInviter: 'GK125',
  /** The latest code that was sent to a customer's mobile. */
  seeVerificationCodes: 'GK124',
  seeCustomerProfiles: 'MGK043',
  editCustomerProfiles: 'GK123',
  /** Total amounts a customer has paid and used up. */
  seeCustomerTotals: 'MGK044',
  /** For shop owners who book, bill or look for an inviter. */
  findCustomersOfOtherShops: 'GK115',
  /** For shop owners who can `findCustomersOfOtherShops`, if the merchant has regions. */
  bookCustomersOfOtherRegions: 'GK131',
  seeCustomerConsultations: 'MGK0410',
  /** Purchases, gifts, used services, refunds, debts, points and coupons. */
  seeCustomerRecords: 'MGK047',
  seeCustomerDynamics: 'MGK048',

  // A customer's cards, packages and coupons
  seeCards: 'GK130',
  /** Needed for every change of a card in use, beside the permission for the change itself. */
  changeCards: 'GK109',
  editCardRemarks: 'GK1096',
  restoreCards: 'GK110',
  seePackages: 'GK129',
  seePackagePrices: 'MGK049',
  /** History of a package and what else its menu offers. */
  openPackageMenu: 'GK111',
  editPackageRemarks: 'GK1114',
  seeExpiredAssets: 'MGK045',
  giveCoupons: 'GK121',

  // To-dos and events
  seeCustomerTodos: 'MGK046',
  /** Remarks of every to-do, and deleting those of past days. */
  changeTodos: 'GK107',
  deleteEvents: 'GK119',
  reopenEvents: 'GK120',

  // Service logs
  seeServiceLogs: 'MGK041',
  editServiceLogs: 'GK127',
  deleteServiceLogs: 'GK108',

  // Bookings. Head office and shop owners need none of these.
  bookForAllStaff: 'YY101',
  seeAllStaffOnBoard: 'YY102',
  openBookingsOfOthers: 'YY1020',

  // Targets and staff reports
  setTargets: 'MB101',
  /** Reports of other employees, which can then be annotated. */
  reviewReports: 'SZ101',

  // Pages and sections of the home page
  openCustomers: 'MAPP000',
  openBookings: 'MAPP010',
  openTargets: 'MAPP020',
  /** Also customers' reviews. */
  openRankings: 'MAPP030',
  openPromotion: 'MAPP040',
  openAttendance: 'MAPP050',
  openTodos: 'MAPP062',
  openActivity: 'MAPP063',
  openServiceLogs: 'MAPP071',
  openReports: 'MAPP605',
  seeKpis: 'MAPP061',
  seeEvents: 'MAPP064',
  chatOnWechat: 'MAPP100',
} as const

export type Permission = keyof typeof permissionCodes

/** Whether the user has a permission and the section it belongs to is switched on. Reactive. */
export const can = (permission: Permission) => hasPermission(metadata.getPermissions(), permissionCodes[permission])

/** Whether a permission itself is on, even if its section is switched off: the workbench offers pages by this. Reactive. */
export const isGranted = (permission: Permission) => !!metadata.getPermissions()[permissionCodes[permission]]
