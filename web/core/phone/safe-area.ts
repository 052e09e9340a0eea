import { isApp } from './is-app'

/**
 * Keeps pages clear of the phone's status and gesture bars. On phones where CSS doesn't know their height, the phone app provides it,
 * sometimes only after the first page has opened.
 */
export function followSafeArea() {
  applySafeArea()
  for (const target of [document, window]) target.addEventListener('deviceready', applySafeArea)
}

function applySafeArea() {
  const insets = isApp() ? window.device?.safeAreaInsets : undefined
  for (const edge of ['top', 'bottom'] as const) {
    if (insets?.[edge])
      document.documentElement.style.setProperty(`--safe-${edge}`, `max(env(safe-area-inset-${edge}, 0px), ${insets[edge]}px)`)
  }
}
