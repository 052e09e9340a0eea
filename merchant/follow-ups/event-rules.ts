/** When the system creates events and to-dos. Periods are in days. */
export const eventRules = {
  /** Time without a visit after which the customer needs attention, and after which this is urgent. */
  longAbsence: 60,
  veryLongAbsence: 90,
  /** Time before the expiry of a customer's grade, of courses and of coupons. */
  gradeWarning: 30,
  rightsWarning: 30,
  couponWarning: 7,
  /** Time after a service or a purchase of goods when the adviser asks for feedback. */
  serviceFeedback: 7,
  goodsFeedback: 30,
  /** Highest score of a bad review, in hundredths of a star. */
  badScore: 299,
}
