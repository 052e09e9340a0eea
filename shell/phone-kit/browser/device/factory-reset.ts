import type { SimulatedHardware } from './hardware'

/** Deletes all data of the simulated phone, the phone app and the web app, and reloads the page. */
export async function resetPhone({ closeApp, webViewOrigin }: SimulatedHardware) {
  closeApp()
  const pages = document.createElement('iframe')
  pages.hidden = true
  pages.src = `${webViewOrigin}/files.html?reset`
  document.body.append(pages)
  await new Promise<void>(resolve =>
    addEventListener('message', ({ source, data }) => source === pages.contentWindow && data === 'ready' && resolve()),
  )
  await new Promise(resolve => {
    const deletion = indexedDB.deleteDatabase('phone')
    deletion.onsuccess = deletion.onerror = resolve
  })
  localStorage.clear()
  location.reload()
}
