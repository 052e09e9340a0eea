/**
 * Numbers of characters that an employee can type into a customer's fields. The server has its own limits in
 * `merchant/customers/customer-fields.ts`.
 */
export const longestName = 10
export const longestArchiveNo = 12
/** For the remark on a customer, and those on the customer's cards and assets. */
export const longestRemark = 100
/** Number of digits of the days between two visits (到店周期). */
export const longestVisitCycle = 8
