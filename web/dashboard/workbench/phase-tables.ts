import type { IconName } from '@/kit/icon/icon-names'

export interface PhaseTable {
  title: string
  text: string
  head: string[]
  rows: string[][]
}

/** Returns examples of phase plans. Merchants who don't use phase plans see only the first one, the beautician's. */
export const phaseTables = (adviser: string, beautician: string): PhaseTable[] => [
  {
    title: `${beautician}顾客六期行动计划表`,
    text: `${beautician}判断每位顾客所处的阶段，制定本月工作计划；${adviser}审核计划并跟进结果。`,
    head: ['顾客', '阶段', '目标', '完成'],
    rows: [
      ['林女士', '铺垫期', '3,000', '80%'],
      ['周女士', '效果跟进期', '5,200', '100%'],
      ['吴女士', '感动期', '1,800', '45%'],
    ],
  },
  {
    title: `${adviser}每日六期管理表`,
    text: '诊断当天预计到店的顾客，定好当日目标并跟进到底。',
    head: ['预约', '顾客', '今日目标', '跟进'],
    rows: [
      ['10:30', '林女士', '1,200', '已完成'],
      ['14:00', '周女士', '2,600', '护理中'],
      ['16:30', '吴女士', '800', '待到店'],
    ],
  },
  {
    title: '店长月业绩计划表',
    text: '顾客贡献和计划执行一目了然，是门店的经营看板。',
    head: ['业绩', '目标', '已完成', '进度'],
    rows: [
      ['现金', '180,000', '126,480', '70%'],
      ['消耗', '150,000', '98,200', '65%'],
      ['卖品', '20,000', '12,300', '62%'],
    ],
  },
  {
    title: '店长客数管理计划表',
    text: '各阶段顾客人数一目了然，及时挽留流失顾客。',
    head: ['阶段', '目标', '到店', '差距'],
    rows: [
      ['新客', '40', '32', '8'],
      ['常来客', '160', '141', '19'],
      ['沉睡客', '25', '11', '14'],
    ],
  },
]

export const pains = [
  '目标靠拍脑袋，月底才知道差多少',
  '顾客需求不清楚，见面不知道聊什么',
  '员工各忙各的，计划没人跟进',
  '老顾客悄悄流失，没有人发现',
]

export const listSolutions = (adviser: string, beautician: string) => [
  `店长、${adviser}、${beautician}目标一致，每天看得见进度`,
  '按阶段分析每位顾客，到店前就有方案',
  '计划有人审核，执行有人跟进',
  '顾客有流失迹象，系统提前提醒',
]

export const steps = ['设定目标', '分析目标顾客', '分解员工目标', '制定行动计划', '管理者检查完成情况']

export const listFeatures = (adviser: string, beautician: string): { icon: IconName; title: string; text: string }[] => [
  { icon: 'user-heart', title: '顾客六期状态分析', text: '一眼看出每位顾客处在哪个阶段。' },
  { icon: 'target-arrow', title: '精细化目标', text: '把本月目标落实到每一位顾客。' },
  { icon: 'list-check', title: '目标审计', text: `${adviser}审核${beautician}制定的目标。` },
  { icon: 'progress', title: '数据统计任务执行情况', text: '计划完成了多少，随时查看。' },
]
