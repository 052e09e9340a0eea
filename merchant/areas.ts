// A new area is registered by one line here. Git keeps the lines of both sides when several are added at once.
export { wechat } from './wechat/wechat-area'
export { targets } from './targets/targets-area'
export { performance } from './performance/performance-area'
export { staffReports } from './staff-reports/staff-reports-area'
export { stock } from './stock/stock-area'
export { wecomTools } from './wecom-tools/wecom-tools-area'
export { invitations } from './invitations/invitations-area'
export { attendance } from './attendance/attendance-area'
