let input: HTMLInputElement | undefined

/**
 * Lets the person choose pictures; a phone offers its album and its camera. Answers with none when she thinks better of
 * it. Older browsers don't tell that, and the answer never comes: show nothing that waits for it.
 */
export function pickPictures({ count = 1 } = {}): Promise<File[]> {
  input?.remove()
  const chooser = (input = document.createElement('input'))
  Object.assign(chooser, { type: 'file', accept: 'image/*', multiple: count > 1, hidden: true })
  // Some browsers forget a chooser that is not in the document before the phone has come back to the page.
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
