import { computed, type Ref } from 'vue'
import { getUserConfig } from '@/core/calls/staff'
import type { SignedInUser } from '@/core/records/staff'
import { dashboardConfig, type DashboardConfig } from '@/core/records/user-config'
import { contentOf } from '@/core/request/content-of'
import { storedValue } from '@/core/stored-value'
import type { Id } from '@/core/wire'
import { useLatest } from '@/kit/requests/use-latest'
import { defaultConfig } from './default-config'

const stored = storedValue('homeConfig', dashboardConfig)

/** Returns the user's settings that are stored on the phone. They have no `userId`, which shows that they may be outdated. */
function getLastConfig(userId?: Id): DashboardConfig | undefined {
  const last = stored.read()
  return last && last.userId === userId ? { ...last, userId: undefined } : undefined
}

export async function fetchUserConfig({ id, managerRole }: SignedInUser): Promise<DashboardConfig> {
  const own = contentOf(await getUserConfig())?.find(({ userId }) => userId === id)
  const found = own
    ? { ...own, dashboardModule: { attendance: true, ...own.dashboardModule } }
    : { ...defaultConfig(managerRole), userId: id }
  stored.write(found)
  return found
}

export function useUserConfig(user: Ref<SignedInUser>) {
  const { answer, failure, load } = useLatest((_: Id) => fetchUserConfig(user.value), { of: 'userConfig' })
  const config = computed(
    () => answer.value ?? getLastConfig(user.value.id) ?? (failure.value ? defaultConfig(user.value.managerRole) : undefined),
  )

  return { config, failure, loadConfig: async () => void (user.value.id && (await load(user.value.id))) }
}
