/** Returns whether the customer bought something in a consultation, or bought this item of it. */
export const isSold = ({ status }: { status?: string }) => status === 'SUCCESS'

export const resultName = (consulted: { status?: string }) => (isSold(consulted) ? '已成交' : '未成交')
