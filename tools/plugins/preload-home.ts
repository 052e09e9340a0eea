import type { Plugin } from 'vite'

/**
 * Makes the browser load the home page's code together with the first code if the app is opened with the home page and a user is signed in.
 * Without this plugin, the browser would learn of these files only when the first code runs.
 */
export function preloadHome(): Plugin {
  return {
    name: 'preload-home',
    apply: 'build',
    transformIndexHtml: {
      order: 'post',
      handler(_, { bundle }) {
        const home = Object.values(bundle!).find(file => file.name === 'home' && file.type === 'chunk')
        // Does nothing in the build of the gallery, which has no home page.
        if (home?.type !== 'chunk') return
        const files = [home.fileName, ...home.viteMetadata!.importedCss]
        return [{ tag: 'script', children: `(${preloadIfNeeded})(${JSON.stringify(files)})`, injectTo: 'head' }]
      },
    },
  }
}

/** Runs in the page, so this function can't use anything else from this module. */
function preloadIfNeeded(files: string[]) {
  const isHome = !location.hash.slice(2) || location.hash.includes('/dashboard/index/')
  try {
    if (!isHome || !['mobile', 'token'].some(name => localStorage.getItem(`qyr_business_${name}`))) return
  } catch {
    return
  }
  for (const href of files) {
    const kind = href.endsWith('.css') ? { rel: 'preload', as: 'style' } : { rel: 'modulepreload' }
    document.head.append(Object.assign(document.createElement('link'), { ...kind, crossOrigin: '', href }))
  }
}
