let input: HTMLInputElement | undefined

/**
 * Lets the user choose pictures from the phone or computer: one, or any number if `count` is more than 1. Has to be called right after a
 * tap, because browsers otherwise open nothing. Resolves with an empty list if the user cancels, but never settles in older browsers, which
 * don't report that.
 */
export function pickPictures({ count = 1 } = {}): Promise<File[]> {
  input?.remove()
  const chooser = (input = document.createElement('input'))
  Object.assign(chooser, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  // The element has to be in the document, because some browsers otherwise delete it while the camera is open.
  document.body.append(chooser)
  return new Promise(resolve => {
    function answer() {
      chooser.remove()
      resolve([...(chooser.files ?? [])])
    }
    chooser.addEventListener('change', answer)
    chooser.addEventListener('cancel', answer)
    chooser.click()
  })
}
