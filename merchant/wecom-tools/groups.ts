/** A group chat of employees and customers in WeCom. Every employee is a member. */
export const demoGroup = { id: 'wr_welcome', name: '徐汇店会员福利群' }
