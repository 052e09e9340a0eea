import { computed, shallowRef } from 'vue'
import { getNow } from '@/core/format/clock'
import { isSameId } from '@/core/format/values'
import { isHeadOffice, servesCustomers } from '@/core/metadata/roles'
import { useModels } from '@/core/metadata/use-model'
import { metadata } from '@/core/services'
import { useLatest } from '@/kit/requests/use-latest'
import type { OrgSelection } from '@/salon/org-selector/org-lists'
import { loadStartShop } from '../shared/start-shop'
import { beauticiansOf, findDefaultAdviser, findSelectableAdvisers } from './advisers'

const needed = ['shop', 'department', 'position', 'user', 'tag'] as const

/** Determines the shop and the adviser whose day is shown. Managers can choose them; advisers and beauticians see their own. */
export function useAdviserChoice() {
  const { answer: start, failure, load } = useLatest(async () => (await Promise.all([loadStartShop(), metadata.get(needed)]))[0])
  void load()

  const models = useModels(needed)
  const chosen = shallowRef<OrgSelection>()
  const user = computed(() => start.value?.user)
  const shops = computed(() => start.value?.shops ?? [])
  const shop = computed(() => (chosen.value ? shops.value.find(({ id }) => isSameId(id, chosen.value!.shop[0])) : start.value?.shop))
  const advisers = computed(() =>
    findSelectableAdvisers(models.value.user, getNow()).filter(
      ({ shopId }) => isHeadOffice(user.value?.managerRole) || isSameId(shopId, start.value?.shop?.id),
    ),
  )

  const adviser = computed(() => {
    if (!shop.value || !user.value) return
    if (servesCustomers(user.value.managerRole)) return models.value.user.find(({ id }) => id === user.value!.id)
    if (!chosen.value) return findDefaultAdviser(advisers.value, models.value.department, shop.value.id)
    const [selected] = chosen.value.user
    return selected && models.value.user.find(({ id }) => id === selected.userId)
  })
  const department = computed(() =>
    chosen.value ? chosen.value.department[0] : models.value.department.find(({ shopId }) => isSameId(shopId, shop.value?.id)),
  )

  return {
    user,
    shops,
    shop,
    department,
    models,
    advisers,
    adviser,
    failure,
    isReady: computed(() => !!start.value),
    retry: load,
    choose: (selection: OrgSelection) => void (chosen.value = selection),
    beauticians: computed(() => (adviser.value ? beauticiansOf(models.value.user, adviser.value) : [])),
    label: computed(() => [shop.value?.name, department.value?.name, adviser.value?.name].filter(Boolean).join('-')),
  }
}

export type AdviserChoice = ReturnType<typeof useAdviserChoice>
