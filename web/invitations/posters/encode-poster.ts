/** Codes stay readable at this quality, and encoding a JPEG takes phones a fraction of the time of a PNG. */
const quality = 0.92

/** Returns a drawn poster as a data address, which phones can also share, or "" if there isn't enough memory. */
export const encodePoster = (canvas: HTMLCanvasElement) =>
  new Promise<string>(resolve => {
    const reader = new FileReader()
    reader.onloadend = () => resolve((reader.result as string | null) ?? '')
    canvas.toBlob(picture => (picture ? reader.readAsDataURL(picture) : resolve('')), 'image/jpeg', quality)
  })
