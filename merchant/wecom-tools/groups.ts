/** The group chat in WeCom that all employees and some customers are in. */
export const demoGroup = { id: 'wr_welcome', name: '会员福利群' }
