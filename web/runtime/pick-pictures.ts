let input: HTMLInputElement | undefined

/**
 * Lets the user choose pictures from the album or camera. Returns none if they cancel. Older browsers don't report that, and the
 * promise never settles: don't show a loading indicator for it.
 */
export function pickPictures({ count = 1 } = {}): Promise<File[]> {
  input?.remove()
  const chooser = (input = document.createElement('input'))
  Object.assign(chooser, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  // Some browsers discard an element that isn't in the document while the camera is open.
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
