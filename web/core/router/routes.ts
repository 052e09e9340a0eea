/** A row of the route table. Parts of pages have a path alone and are never opened by name. */
export interface RouteRecord {
  name?: PageName
  path: string
  aliasPath?: string
  meta?: { title: string; noback?: 1 }
}

const page = <const Name extends string>(name: Name, path: string, title: string, noback = true) => ({
  name,
  path,
  ...(name === 'main' && { aliasPath: '/' }),
  meta: { title, ...(noback && { noback: 1 as const }) },
})

const table = [
  page('main', '/pages/index/index', '首页'),
  page('addCustomer', '/pagesA/wechat/addCustomer', '添加客户'),
  page('memberSchema', '/pagesA/member/memberSchema', '顾客概要'),
  page('memberAssign', '/pagesA/member/memberAssign', '顾客分配'),
  page('memberDynamic', '/pagesA/member/memberDynamic', '顾客动态'),
  page('memberList', '/pagesA/member/memberList', '顾客列表'),
  page('wechatList', '/pagesA/member/wechatList', '我的好友'),
  page('auditTodo', '/pagesA/audit/auditTodo', '待办审计'),
  page('auditLog', '/pagesA/audit/auditLog', '日志'),
  page('auditReserve', '/pagesA/audit/auditReserve', '预约'),
  page('invitation', '/pagesA/invitation/index', '邀客管理'),
  page('portrayal', '/pagesB/sidePages/portrayal', '顾客画像'),
  page('regMem', '/pagesB/sidePages/regMem', '创建会员'),
  page('sop', '/pagesB/sidePages/sop', '提醒管理'),
  page('sopDetail', '/pagesB/sidePages/sopDetail', '推送详情'),
  page('txtLibs', '/pagesB/library/txtLibs', '话术库'),
  page('memberDetail', '/pagesC/memberDetail/index', '顾客详情', false),
  page('serviceLog', '/pagesC/serviceLog/index', '服务日志'),
  page('logStatistics', '/pagesC/serviceLog/userLogStatistics', '员工服务日志'),
  page('logFill', '/pagesC/serviceLog/serviceLogFill', 'xx的服务日志'),
  page('profile', '/pagesC/profile/index', '顾客档案'),
  page('dashboard', '/pagesD/dashboard/index/index', '首页'),
  page('login', '/pagesD/common/login/index', '登录'),
  page('pushMore', '/pagesD/dashboard/pushMore/index', '员工动态'),
  page('versionDetail', '/pagesD/dashboard/mine/versionDetail', '系统升级说明'),
  page('versionList', '/pagesD/dashboard/mine/versionList', '系统升级说明'),
  page('todoMore', '/pagesD/dashboard/todoMore/index', '员工待办'),
  page('eventList', '/pagesD/dashboard/actionMore/eventList', '事件'),
  page('mine', '/pagesD/dashboard/mine/index', '我的'),
  page('workBench', '/pagesD/dashboard/workBench/index', '工作台'),
  page('dayStatement', '/pagesD/management/dayStatement', '业绩'),
  page('targetIndex', '/pagesD/management/targetIndex', '目标'),
  page('targetDetail', '/pagesD/management/targetDetail', '精细化目标'),
  page('attendanceRoster', '/pagesD/attendance/roster/index', '考勤排班'),
  page('attendanceNote', '/pagesD/attendance/note/index', '考勤记录'),
  page('attendanceSetClass', '/pagesD/attendance/setClass/index', '设置班次'),
  page('pushRedirect', '/pagesD/dashboard/pushRedirect/index', '推送跳转'),
  page('wxerror', '/pagesD/common/wxerror/index', '错误提示'),
  page('enterpriseWeChat', '/pagesD/common/wxerror/enterpriseWeChat', '未开通企业微信'),
  page('system', '/pagesD/dashboard/mine/system', '工程模式'),
  page('copyright', '/pagesD/common/copyright/index', '用户协议与隐私政策'),
  { path: '/pagesD/components/search/search' },
  { path: '/pagesD/components/member-action/member-action' },
  { path: '/pagesD/components/selectCoupon/index' },
  page('appointment', '/pagesE/appointment', '预约'),
  page('appointmentInfo', '/pagesE/appointmentInfo', '预约详情'),
  page('selectMember', '/pagesE/selectMember', '选择顾客'),
  page('createAppointment', '/pagesE/createAppointment', '新建预约'),
  page('conversationAI', '/pagesF/conversationAI/index', 'AI对话'),
  page('sixKpi', '/pagesF/sixKpi/index', '六项测算'),
  page('ranked', '/pagesG/ranked/index', '排行榜'),
  page('profit', '/pagesG/profit/index', '推广收益'),
  page('withdraw', '/pagesG/profit/withdraw', '提现'),
  page('webviewPage', '/pagesG/webviewPage/webviewPage', '提现'),
  page('approve', '/pagesG/approve/approveList', '审批'),
  page('approveDetail', '/pagesG/approve/approveDetail', '操作审批'),
  page('demand', '/pagesG/demand/index', '库存'),
  page('report', '/pagesG/report/index', '员工汇报'),
  page('reportDetail', '/pagesG/report/reportDetail', '员工汇报详情'),
  page('memberComment', '/pagesG/memberComment/memberComment', '顾客服务评价'),
  page('beauticianPhase', '/pagesG/more/beauticianPhase', '美容师顾客六期管理表'),
  page('jurisdictionPhase', '/pagesG/more/jurisdictionPhase', '美容师顾客六期管理表'),
  page('shopOwnerPlan', '/pagesG/more/shopownerPlan', '店长客数管理计划表'),
  page('shopOwnerPhase', '/pagesG/more/shopownerPhase', '店长月业绩计划表'),
  page('adviserPhase', '/pagesG/more/adviserPhase', '顾问每日六期管理表'),
  page('wechatDetail', '/pagesWX/wechatDetail', '微信聊天'),
  page('wechatMoments', '/pagesWX/wechatMoments', '所有人朋友圈'),
  page('wechatMomentDetail', '/pagesWX/wechatMomentDetail', '朋友圈列表'),
  page('wechatIndex', '/pagesWX/wechatIndex', '微信聊天列表'),
  page('addressBook', '/pagesWX/addressBook', '通讯录'),
  page('bindWechat', '/pagesWX/bindWechat', '绑定顾客社交资料'),
  page('historyList', '/pagesWX/historyList', '历史聊天记录'),
  { path: '/pagesWX/library' },
  { path: '/pagesWX/shopWechatPicker' },
  { path: '/pagesComp/icon/index' },
]

/** Every page of the app, also those that have no code yet. */
export type PageName = Extract<(typeof table)[number], { name: string }>['name']

/** Every page by name, in the order in which they are looked up. */
export const routes: readonly RouteRecord[] = table
