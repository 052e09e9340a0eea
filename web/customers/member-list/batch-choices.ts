import { createCustomerTask, updateCustomer, updateCustomerClassify } from '@/core/calls/customers'
import type { Id, Reply } from '@/core/wire'
import { chooseTags, type TagNode } from '@/kit/tag-tree/tag-tree'
import { createGradeTree } from '@/salon/customer-list/grades'
import type { BatchAction, MemberListActions } from '@/salon/customer-list/use-member-list-actions'
import type { MemberListState } from '@/salon/customer-list/use-member-list-state'

/** A batch operation for which the user chooses from a tree, such as the tags to set. */
export interface BatchChoice {
  title: string
  none: string
  isSingle?: boolean
  /** Returns the tree. Everything that the selected customers have in common is already chosen. */
  tree: () => TagNode[]
  send: (codes: string[], customerIds: Id[]) => Promise<Reply>
}

export const batchChoices = (
  { scheme, tags, classes, shopId }: MemberListState,
  { sharedTags, sharedClasses }: MemberListActions,
): Partial<Record<BatchAction, BatchChoice>> => ({
  tags: {
    title: '设置标签',
    none: '请选择一个标签！',
    tree: () => chooseTags(tags.value, sharedTags.value, 'code'),
    /** Also sends common tags that the tree doesn't show, because the server would remove them otherwise. */
    send(codes, customerIds) {
      const offered = tags.value.flatMap(({ children = [] }) => children.map(({ key }) => key))
      const wanted = [...codes, ...sharedTags.value.filter(code => !offered.includes(code))]
      return updateCustomer({
        customerIds,
        tags: scheme.value!.tag.flatMap(({ code = '', name }) => (wanted.includes(code) ? { code, name } : [])),
      })
    },
  },
  classes: {
    title: '设置会员分类',
    none: '请先选择会员分类',
    isSingle: true,
    tree: () => chooseTags(classes.value, sharedClasses.value, 'code'),
    send: (codes, customerIds) => updateCustomerClassify({
      customerIds,
      classifys: scheme.value!.classify
        .filter(({ code }) => codes.includes(code))
        .map(({ code, typeCode }) => ({ classifyTypeCode: typeCode, classifyCode: code })),
      classifyTypeCodes: scheme.value!.classifyType.flatMap(({ code }) => code ?? []),
    }),
  },
  grade: {
    title: '设置会员等级',
    none: '请先选择会员权益等级！',
    isSingle: true,
    tree: () => createGradeTree(),
    send: ([gradeNo = ''], customerIds) =>
      createCustomerTask({ optType: 'UPDATE_GRADE_BATCH', customerIds, gradeNo, shopId: shopId.value }),
  },
})
