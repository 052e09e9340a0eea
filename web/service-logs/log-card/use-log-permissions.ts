import { ref, watch } from 'vue'
import { pickSchemeItems } from '@/core/metadata/scope'
import type { ServiceLog } from '@/core/records/service-log'
import { metadata } from '@/core/services'
import type { Id } from '@/core/wire'
import { logPermissions, type LogAction } from './log-permissions'

async function isOpenToOthers(shopId: Id) {
  const [rule] = pickSchemeItems('userManageConfig', await metadata.get(['userManageConfig'], { shops: [shopId] }))
  return rule?.enableReadLog !== 'N' && rule?.enableEditLog !== 'N'
}

/**
 * Returns a function that tells whether to offer the user an action for one of `logs`. "edit" is also offered to users without the
 * permission to edit logs; the caller has to check this permission after the tap.
 */
export function useLogPermissions(logs: () => readonly ServiceLog[]) {
  const openShops = ref(new Set<Id>())
  const requested = new Set<Id>()

  watch(
    logs,
    now => {
      for (const shopId of new Set(now.map(({ createUser }) => createUser?.shopId))) {
        if (!shopId || requested.has(shopId)) continue
        requested.add(shopId)
        isOpenToOthers(shopId).then(
          isOpen => void (isOpen && openShops.value.add(shopId)),
          () => requested.delete(shopId),
        )
      }
    },
    { immediate: true },
  )

  return (log: ServiceLog, action: LogAction) => logPermissions[action](log, { user: metadata.getMuser(), openShops: openShops.value })
}
