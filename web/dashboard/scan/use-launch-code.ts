import { onBeforeUnmount } from 'vue'
import { launchScene, openingScene } from '@/core/app/launch-scene'
import { db, metadata } from '@/core/services'
import { showFailure } from '@/kit/requests/show-failure'
import { onAppShow } from '@/runtime/app-events'
import { onPageShow } from '@/runtime/page'

/**
 * Returns the code with which the app was opened, only once for each code. Ignores codes for customers' forms, because the page with the
 * form reads them.
 */
function takeLaunchCode() {
  const launch = db.getItem('launch_scene', launchScene)
  if (launch?.sceneMsg && !launch.isDone) {
    db.setItem('launch_scene', { ...launch, isDone: true })
    db.removeItem('ScanCodeInfo')
    return { text: launch.sceneMsg }
  }
  const scene = db.getItem('optScene', openingScene)?.scene
  if (!scene || scene.startsWith('profile_')) return undefined
  db.removeItem('optScene')
  return { scene: decodeURIComponent(scene) }
}

/** Handles codes that the user scans outside the app to open it, as if they had been scanned in the app. */
export function useLaunchCode() {
  function runLaunchCode() {
    const code = metadata.getMuser().id && takeLaunchCode()
    if (code) void showFailure(import('./act-on-code').then(module => module.actOnLaunchCode(code)))
  }
  onPageShow(runLaunchCode)
  onBeforeUnmount(onAppShow(runLaunchCode))
}
