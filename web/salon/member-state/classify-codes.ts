/** A customer's classes as requests name them. The second one travels as the third. */
export const toClassifyCodes = ([first, second, third]: readonly { code?: string }[]) => ({
  classifyCode: first?.code ?? '',
  classifyThdCode: second?.code ?? '',
  classifySubCode: third?.code ?? '',
})
