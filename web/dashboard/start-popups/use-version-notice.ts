import { shallowRef } from 'vue'
import { checkSystemVersion, type ReleasedVersion } from '../calls/platform'
import { getNow } from '@/core/format/clock'
import { db, router, theme } from '@/core/services'
import { whenIdle } from '@/runtime/idle'
import { blockTaps } from '@/runtime/tap-shield'

/** Storage key of the version whose release notes the user opened last: "id_number_time". */
const openedKey = 'qyr_crm_system_upgrade'
/** Storage key of the time at which the user last opened release notes. */
const sinceKey = 'qyr_crm_system_upgrade_since'

const readText = (key: string) => String(db.getItem(key) ?? '')

/** Returns the newest version of the system, or `undefined` if the user has already opened its release notes. */
export function useVersionNotice() {
  const version = shallowRef<ReleasedVersion>()

  async function loadVersion() {
    const hasOpenedAny = !!readText(sinceKey)
    const { content } = await checkSystemVersion(hasOpenedAny ? {} : { isTips: 'Y' })
    const isOpened = hasOpenedAny && readText(openedKey).split('_')[0] === String(content?.id)
    if (!content?.id || isOpened) return
    version.value = content
    // The notice pushes the buttons below it down. Taps are ignored for a moment, so that the user doesn't hit a wrong one.
    blockTaps()
  }
  // Waits until the home page has loaded, because browsers send only a few requests at a time.
  if (theme.version === 'qyr') whenIdle(() => void loadVersion().catch(() => undefined))

  /** Hides the notice until the next start of the app. */
  const hide = () => (version.value = undefined)

  /** Opens the release notes, and stores this, so that the notice only appears again for another version. */
  function openNotes() {
    const { id, versionNo, releaseTime } = version.value ?? {}
    if (!id || !versionNo) return
    db.setItem(openedKey, [id, versionNo, releaseTime].join('_'))
    db.setItem(sinceKey, String(getNow()))
    hide()
    void router.push({ name: 'versionDetail', params: { id, versionNo } })
  }

  return { version, openNotes, hide }
}
