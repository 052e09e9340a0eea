import { useModel } from '@/core/metadata/use-model'
import type { TagNode } from '@/kit/tag-tree/tag-tree'

export const hasGrades = () => useModel('customerGlobalConfig').value[0]?.customerGrade?.isEnable === 'Y'

/** Returns the grades for a `tree-picker`. The customer's grade `current` is included even if it is disabled. */
export function createGradeTree(current?: string): TagNode[] {
  const grades = useModel('customerGradeConfig').value.filter(({ no, status }) => status !== 'DISABLED' || no === current)
  return [{ key: 'grade', name: '会员权益等级', children: grades.map(({ no = '', name }) => ({ key: no, name })) }]
}

export const getGradeName = (no?: string) => useModel('customerGradeConfig').value.find(grade => grade.no === no)?.name
