import { shallowRef } from 'vue'
import { checkSystemVersion, type ReleasedVersion } from '@/core/calls/platform'
import { db, router, theme } from '@/core/services'
import { whenIdle } from '@/runtime/idle'
import { blockTaps } from '@/runtime/tap-shield'

/** Storage keys: the version whose notes the user opened last, as "id_number_time", and when that was. */
const openedKey = 'qyr_crm_system_upgrade'
const sinceKey = 'qyr_crm_system_upgrade_since'

const readText = (key: string) => String(db.getItem(key) ?? '')

/** The newest version, until the user has opened its notes. Only the standard edition has the notice. */
export function useVersionNotice() {
  const version = shallowRef<ReleasedVersion>()

  async function load() {
    const hasOpenedAny = !!readText(sinceKey)
    const { content } = await checkSystemVersion(hasOpenedAny ? {} : { isTips: 'Y' })
    const isOpened = hasOpenedAny && readText(openedKey).split('_')[0] === String(content?.id)
    if (!content?.id || isOpened) return
    version.value = content
    // The notice moves the functions below it.
    blockTaps()
  }
  // After the requests for the sections of home: browsers send only a few at a time.
  if (theme.version === 'qyr') whenIdle(() => void load().catch(() => undefined))

  const hide = () => (version.value = undefined)

  function openNotes() {
    const { id, versionNo, releaseTime } = version.value ?? {}
    if (!id || !versionNo) return
    db.setItem(openedKey, [id, versionNo, releaseTime].join('_'))
    db.setItem(sinceKey, String(Date.now()))
    hide()
    void router.push({ name: 'versionDetail', params: { id, versionNo } })
  }

  return { version, openNotes, hide }
}
