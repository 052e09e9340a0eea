import { expect, test } from 'vitest'
import { ref } from 'vue'
import { allPermissionsBut } from '@/core/metadata/test-permissions'
import type { Customer } from '@/core/records/customer'
import type { ManagerRole } from '@/core/records/staff'
import { provideStandIns } from '@/core/test-services'
import type { ListAction } from './menu-entries'
import { useMemberListActions } from './use-member-list-actions'
import type { MemberListState } from './use-member-list-state'

/** Returns the actions for a user with this role: with all permissions (`has`) or none, and with customer grades unless `grades` is "N". */
function actionsFor(role: ManagerRole, { has = true, grades = 'Y', rows = [] as object[] } = {}) {
  provideStandIns({ metadata: { getPermissions: () => (has ? allPermissionsBut() : {}) } })
  const state = { role: ref(role), config: ref({ customerGlobalConfig: [{ customerGrade: { isEnable: grades } }] }) }
  return useMemberListActions(state as unknown as MemberListState, ref(rows as Customer[]))
}

const all: ListAction[] = ['audit', 'invalid', 'staff', 'tags', 'classes', 'grade', 'add', 'invitation', 'comments']

test.each<[ManagerRole, object, string]>([
  ['MERCHANT', {}, 'audit invalid staff tags classes grade add invitation comments'],
  ['FIRST', {}, 'audit staff tags classes grade add invitation'],
  ['SECOND', {}, 'invalid tags classes grade add invitation'],
  ['SHOP', { grades: 'N' }, 'audit invalid staff tags classes add invitation comments'],
  ['SHOP', { has: false }, 'audit add invitation comments'],
])('%s %j is offered %s', (role, options, offered) =>
  expect(
    actionsFor(role, options)
      .listEntries(all)
      .map(({ key }) => key)
      .join(' '),
  ).toBe(offered),
)

test('pickers begin with what all those ticked have in common', () => {
  const tags = (codes: string) => [...codes].map(code => ({ code }))
  const actions = actionsFor('SHOP', {
    rows: [
      { id: 1, tags: tags('AB'), classifyCode: 'X' },
      { id: 2, tags: tags('BC'), classifyCode: 'X', classifySubCode: 'Y' },
      { id: 3, tags: null },
    ],
  })
  actions.selectCustomers([1, 2], true)
  const { sharedTags, sharedClasses } = actions
  expect([sharedTags.value, sharedClasses.value]).toEqual([['B'], ['X']])
  actions.selectCustomers([3], true)
  expect([sharedTags.value, sharedClasses.value]).toEqual([[], []])
})

test('a selected customer stays selected when a change moves their row out of the loaded ones', () => {
  const rows = ref([{ id: 1 }, { id: 2 }] as Customer[])
  const actions = useMemberListActions({} as MemberListState, rows)
  actions.selectCustomers([1, 2], true)
  rows.value = [{ id: 3 }, { id: 1 }] as Customer[]
  expect(actions.selectedCustomers.value.map(({ id }) => id)).toEqual([1, 2])
})
