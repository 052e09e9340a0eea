import type { CustomerClass } from '@/core/records/customer-class'
import type { CustomerSummaryGroup } from '@/core/records/customer-lists'
import type { CustomerScheme } from '@/salon/customer-list/use-member-list-state'

export interface ClassFigure extends CustomerClass {
  count: number
}

/** How many customers are in each class of a type. */
export interface ClassGroup {
  code: string
  name: string
  classes: ClassFigure[]
}

/** Stages that count as members. */
export const memberStages = ['MEMBER', 'DANGER']
const otherStages = ['POTENTIAL', 'TRIAL']

/**
 * The figures of the types that the shop uses, in the order of the server's answer; what that leaves out counts nobody.
 * Members are the first of the stages.
 */
export function classFigures(summary: readonly CustomerSummaryGroup[], { classifyType, classify }: CustomerScheme): ClassGroup[] {
  const placeOf = (code?: string) => {
    const place = summary.findIndex(({ classifyTypeCode }) => classifyTypeCode === code)
    return place < 0 ? summary.length : place
  }
  return [...classifyType].sort((one, other) => placeOf(one.code) - placeOf(other.code)).map(({ code = '', name }) => {
    const detail = summary[placeOf(code)]?.detail ?? []
    const figures = classify
      .filter(({ typeCode }) => typeCode === code)
      .map(each => ({ ...each, count: detail.find(({ classifyCode }) => classifyCode === each.code)?.count ?? 0 }))
    const stages = [...memberStages, ...otherStages].flatMap(stage => figures.find(each => each.code === stage) ?? [])
    return { code, name, classes: code === 'STAGE' ? stages : figures }
  })
}

export const countMembers = ({ classes }: ClassGroup) =>
  classes.reduce((sum, { code, count }) => sum + (memberStages.includes(code) ? count : 0), 0)
