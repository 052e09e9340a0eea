export const eventRules = {
  /** A customer gets an event after this many days without a visit. */
  longAbsence: 60,
  /** The event becomes urgent after this many days without a visit. */
  veryLongAbsence: 90,
  /**
   * A customer in the stage 临界会员 gets an event if fewer uses of courses than this are left. `danger` in `merchant/config/models.ts`
   * determines who is in this stage.
   */
  fewUses: 2,
  /** A customer gets an event this many days before the card's grade expires. */
  gradeWarning: 30,
  /** A customer gets an event this many days before courses expire. */
  rightsWarning: 30,
  /** A customer gets an event this many days before coupons expire. */
  couponWarning: 7,
  /** A customer gets an event this many days before the birthday. */
  birthdayWarning: 7,
  /** The adviser asks a customer for feedback this many days after a service. */
  serviceFeedback: 7,
  /** The adviser asks a customer for feedback this many days after a purchase of goods. */
  goodsFeedback: 30,
  /** Highest score of a bad review, in hundredths of a star. */
  badScore: 299,
}
