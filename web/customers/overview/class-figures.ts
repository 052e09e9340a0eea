import type { CustomerClass } from '@/core/records/customer-class'
import type { CustomerSummaryGroup } from '@/core/records/customer-lists'
import type { CustomerScheme } from '../use-member-list-state'

export interface ClassFigure extends CustomerClass {
  count?: number
}

/** A type of classes, such as the customer's stage, with the number of customers in each class. */
export interface ClassGroup {
  code: string
  name: string
  classes: ClassFigure[]
}

export const memberStages = ['MEMBER', 'DANGER']
const otherStages = ['POTENTIAL', 'TRIAL']

/** Returns the customer classes by type, each with its number of customers. The types are in the server's order. */
export function classFigures(summary: readonly CustomerSummaryGroup[], { classifyType, classify }: CustomerScheme): ClassGroup[] {
  const indexOfType = (code?: string) => {
    const place = summary.findIndex(({ classifyTypeCode }) => classifyTypeCode === code)
    return place < 0 ? summary.length : place
  }
  /**
   * The number of customers in classes that the summary doesn't contain: 0, because the server leaves out classes without customers.
   * `undefined` if the summary contains numbers without a class, which may belong to any of them.
   */
  const countOfOthers = summary.every(group => group.classifyTypeCode && group.detail.every(each => each.classifyCode)) ? 0 : undefined
  return [...classifyType]
    .sort((one, other) => indexOfType(one.code) - indexOfType(other.code))
    .map(({ code = '', name }) => {
      const detail = summary[indexOfType(code)]?.detail ?? []
      const figures = classify
        .filter(({ typeCode }) => typeCode === code)
        .map(each => {
          const figure = detail.find(({ classifyCode }) => classifyCode === each.code)
          return { ...each, count: figure ? figure.count : countOfOthers }
        })
      const stages = [...memberStages, ...otherStages].flatMap(stage => figures.find(each => each.code === stage) ?? [])
      return { code, name, classes: code === 'STAGE' ? stages : figures }
    })
    .filter(({ classes }) => classes.length)
}

/** Returns the number of members, or `undefined` if the number of any member stage is unknown. */
export const countMembers = ({ classes }: ClassGroup) =>
  classes
    .filter(({ code }) => memberStages.includes(code))
    .reduce<number | undefined>((sum, { count }) => (sum === undefined || count === undefined ? undefined : sum + count), 0)
