/** Group chat in WeCom of which all employees and some customers are members. */
export const demoGroup = { id: 'wr_welcome', name: '会员福利群' }
