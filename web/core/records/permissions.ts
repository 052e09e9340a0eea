export const permissionCodes = {
  // Customers
  /** Also allows the user to call customers and to change their numbers. */
  seeMobileNumbers: 'GK101',
  /** This is a restriction: it hides all digits, even if the user has the permission `seeMobileNumbers`. */
  seeOnlyMaskedMobileNumbers: 'GK1010',
  setCustomerClasses: 'GK102',
  setCustomerTags: 'GK103',
  seeCustomerTags: 'MGK042',
  setCustomerGrades: 'YX103',
  /** Also allows the user to make invalid customers valid again. */
  setCustomersInvalid: 'GK104',
  editCustomers: 'GK105',
  assignCustomersToStaff: 'GK106',
  setCustomersDepartment: 'GK126',
  setCustomersInviter: 'GK125',
  /** Allows the user to see the last verification code that was sent to a customer. */
  seeVerificationCodes: 'GK124',
  seeCustomerProfiles: 'MGK043',
  editCustomerProfiles: 'GK123',
  seeCustomerTotals: 'MGK044',
  /**
   * Lets shop owners find customers of other shops when they book, create a bill or select an inviter. Other roles don't need
   * it.
   */
  findCustomersOfOtherShops: 'GK115',
  /** Lets shop owners book for customers of other regions. Only has an effect together with `findCustomersOfOtherShops`. */
  bookCustomersOfOtherRegions: 'GK131',
  seeCustomerConsultations: 'MGK0410',
  /** Allows the user to see a customer's purchases, gifts, used services, refunds, debts, points and coupons. */
  seeCustomerRecords: 'MGK047',
  seeCustomerDynamics: 'MGK048',

  // A customer's cards, packages and coupons
  seeCards: 'GK130',
  /**
   * Needed to change a membership card, in addition to the permission for the change itself. Restoring a deleted card only needs
   * `restoreCards`.
   */
  changeCards: 'GK109',
  editCardRemarks: 'GK1096',
  restoreCards: 'GK110',
  seePackages: 'GK129',
  seePackagePrices: 'MGK049',
  openPackageMenu: 'GK111',
  editPackageRemarks: 'GK1114',
  seeExpiredAssets: 'MGK045',
  giveCoupons: 'GK121',

  // To-dos and events
  seeCustomerTodos: 'MGK046',
  /** Allows the user to change the remarks of all to-dos, and to delete to-dos of past days. */
  changeTodos: 'GK107',
  deleteEvents: 'GK119',
  reopenEvents: 'GK120',

  // Service logs
  seeServiceLogs: 'MGK041',
  editServiceLogs: 'GK127',
  deleteServiceLogs: 'GK108',

  // Bookings. Head office and shop owners don't need these permissions.
  bookForAllStaff: 'YY101',
  seeAllStaffOnBoard: 'YY102',
  openBookingsOfOthers: 'YY1020',

  // Targets and staff reports
  setTargets: 'MB101',
  /** Allows the user to read and annotate the reports of other employees. */
  reviewReports: 'SZ101',

  // Opening pages, and seeing sections of the home page
  openCustomers: 'MAPP000',
  openBookings: 'MAPP010',
  openTargets: 'MAPP020',
  /** Also allows the user to see reviews by customers. */
  openRankings: 'MAPP030',
  openPromotion: 'MAPP040',
  openAttendance: 'MAPP050',
  openTodos: 'MAPP062',
  openNotifications: 'MAPP063',
  openServiceLogs: 'MAPP071',
  openReports: 'MAPP605',
  seeKpis: 'MAPP061',
  seeEvents: 'MAPP064',
  chatOnWechat: 'MAPP100',
} as const

export type Permission = keyof typeof permissionCodes
