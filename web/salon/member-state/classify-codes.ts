/** Converts a customer's classes to the fields of requests. The server expects the second one in the third field. */
export const toClassifyCodes = ([first, second, third]: readonly { code?: string }[]) => ({
  classifyCode: first?.code ?? '',
  classifyThdCode: second?.code ?? '',
  classifySubCode: third?.code ?? '',
})
