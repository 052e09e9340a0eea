import { nativeImagePicker } from '@/core/phone/plugin'
import { pickPictures } from '@/runtime/pick-pictures'
import { scalePicture } from '@/runtime/scale-picture'

/** A picture on its way to the server: base64 text from the phone app or a canvas, a file from a browser. */
export type ChosenPicture = string | Blob

/**
 * Lets the person choose one picture, from album or camera. Answers with nothing when she thinks better of it. The phone app
 * cuts it to a square, as faces are shown, unless it's to stay `whole`.
 */
export async function choosePicture({ longest = 1024, whole = false } = {}): Promise<ChosenPicture | undefined> {
  if (navigator.appplugin) {
    const box = { sourceType: 'All', imgSize: whole ? [0] : [longest, longest] }
    return new Promise(resolve => nativeImagePicker(box, resolve, () => resolve(undefined)))
  }
  const [file] = await pickPictures()
  return file && scalePicture(file, longest)
}
