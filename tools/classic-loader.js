/* global window, document */
/**
 * Stands in the page of the package, which phones open from a file: there a browser loads no modules and fetches
 * nothing, but runs script elements. Each chunk of the app is such a script, which hands itself over to `chunk`;
 * `needs` tells for each chunk which others and which styles it can't do without.
 */
window.startFromFiles = function (entry, needs) {
  const functions = {}
  const ready = {}
  const loading = {}

  /** A script or style sheet in the page's head, fetched once; after a failure the next call tries again. */
  function add(file) {
    loading[file] ??= new Promise((resolve, reject) => {
      const isStyle = file.endsWith('.css')
      const element = document.createElement(isStyle ? 'link' : 'script')
      if (isStyle) element.rel = 'stylesheet'
      element[isStyle ? 'href' : 'src'] = file
      element.onload = resolve
      element.onerror = () => {
        element.remove()
        delete loading[file]
        reject(new Error('Could not load ' + file))
      }
      document.head.append(element)
    })
    return loading[file]
  }

  function withNeeds(file, files = new Set()) {
    if (files.has(file)) return files
    files.add(file)
    needs[file]?.forEach(other => withNeeds(other, files))
    return files
  }

  const require = name => {
    const file = 'assets/' + name.slice(2)
    if (!ready[file]) {
      // marked as a module's exports are, by which Vue knows them
      ready[file] = Object.defineProperty({}, Symbol.toStringTag, { value: 'Module' })
      functions[file](require, ready[file])
    }
    return ready[file]
  }
  require.load = name => Promise.all([...withNeeds('assets/' + name.slice(2))].map(add))

  window.chunk = (file, run) => (functions[file] = run)
  require.load(entry).then(() => require(entry))
}
