/** Rules by which the system creates events and to-dos. Periods are in days. */
export const eventRules = {
  /** After this time without a visit, a customer gets an event. */
  longAbsence: 60,
  /** After this time without a visit, the event is urgent. */
  veryLongAbsence: 90,
  /** A customer gets an event this long before the card's grade expires. */
  gradeWarning: 30,
  /** A customer gets an event this long before courses expire. */
  rightsWarning: 30,
  /** A customer gets an event this long before coupons expire. */
  couponWarning: 7,
  /** A customer gets an event this long before the birthday. */
  birthdayWarning: 7,
  /** The adviser asks for feedback this long after a service. */
  serviceFeedback: 7,
  /** The adviser asks for feedback this long after a purchase of goods. */
  goodsFeedback: 30,
  /** Highest score of a bad review, in hundredths of a star. */
  badScore: 299,
}
