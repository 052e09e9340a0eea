import type { TargetItem } from '@/core/records/kpi'
import type { IconName } from '@/kit/icon/icon-names'

interface TargetState {
  code: NonNullable<TargetItem['detailState']>
  name: string
  icon: IconName
  tone: 'ok' | 'warn' | 'bad' | 'info'
  texts: string[]
}

export const targetStates: TargetState[] = [
  {
    code: 'FINISH',
    name: '已完成',
    icon: 'circle-check-filled',
    tone: 'ok',
    texts: ['员工成功完成了该服务的目标', '举例：如果员工完成了该服务，但是数值有打折扣，仍然属于“已完成”'],
  },
  { code: 'TO_FINISH', name: '待完成', icon: 'clock-filled', tone: 'warn', texts: ['员工当月尚未完成该服务目标'] },
  { code: 'UN_FINISH', name: '未完成', icon: 'alert-circle-filled', tone: 'bad', texts: ['员工往日未完成该服务目标'] },
  { code: 'SURPRISE', name: '惊喜业绩', icon: 'sparkles-filled', tone: 'info', texts: ['员工完成的计划之外的业绩'] },
]
