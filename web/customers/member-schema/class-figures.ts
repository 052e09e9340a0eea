import type { CustomerClass } from '@/core/records/customer-class'
import type { CustomerSummaryGroup } from '@/core/records/customer-lists'
import type { CustomerScheme } from '@/salon/customer-list/use-member-list-state'

export interface ClassFigure extends CustomerClass {
  /** `undefined` if it is unknown. */
  count?: number
}

/** The number of customers in each class of a type. */
export interface ClassGroup {
  code: string
  name: string
  classes: ClassFigure[]
}

/** Stages that count as members. */
export const memberStages = ['MEMBER', 'DANGER']
const otherStages = ['POTENTIAL', 'TRIAL']

/**
 * Returns the figures of the class types that the shop uses, in the order of the server's answer. The server leaves out classes
 * without customers. Members are the first of the stages.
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
      .map(each => {
        const figure = detail.find(({ classifyCode }) => classifyCode === each.code)
        return { ...each, count: figure ? figure.count : 0 }
      })
    const stages = [...memberStages, ...otherStages].flatMap(stage => figures.find(each => each.code === stage) ?? [])
    return { code, name, classes: code === 'STAGE' ? stages : figures }
  })
}

/** Returns the number of members, or `undefined` if a part of it is unknown. */
export const countMembers = ({ classes }: ClassGroup) =>
  classes
    .filter(({ code }) => memberStages.includes(code))
    .reduce<number | undefined>((sum, { count }) => (sum === undefined || count === undefined ? undefined : sum + count), 0)
