/* global window, document */
/**
 * Loads the app's chunks with script elements, because pages opened from a file can't load modules. Each script passes
 * its chunk to `chunk`; `needs` lists the scripts and style sheets that a chunk depends on.
 */
window.startFromFiles = function (entry, needs) {
  const functions = {}
  const ready = {}
  const loading = {}

  /** Lets the next call load a file again, and tells the phone app, which replaces damaged files. */
  function forget(file) {
    delete loading[file]
    document.dispatchEvent(new Event('filefailed'))
  }

  /** After a failure, the next call tries again. */
  function add(file) {
    loading[file] ??= new Promise((resolve, reject) => {
      const isStyle = file.endsWith('.css')
      const element = document.createElement(isStyle ? 'link' : 'script')
      if (isStyle) element.rel = 'stylesheet'
      element[isStyle ? 'href' : 'src'] = file
      element.onload = resolve
      element.onerror = () => {
        element.remove()
        forget(file)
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
    if (!functions[file]) {
      forget(file)
      throw new Error(file + ' is damaged')
    }
    if (!ready[file]) {
      // Vue recognises modules by this property.
      ready[file] = Object.defineProperty({}, Symbol.toStringTag, { value: 'Module' })
      functions[file](require, ready[file])
    }
    return ready[file]
  }
  require.load = name => Promise.all([...withNeeds('assets/' + name.slice(2))].map(add))

  window.chunk = (file, run) => (functions[file] = run)
  require.load(entry).then(() => require(entry))
}
