import type { ImagePickRequest, PicturesRequest } from '@/core/bridge/records'
import { errCode, ShellError, errMsg } from '../container/results'
import { createLog } from '../log'
import { permissionRefused, type PictureSource } from '../phone-kit/phone'
import { phone } from '../services'
import type { Call, Handlers } from './handlers'
import {
  checkFormat,
  downloadImage,
  longestSide,
  pathToBase64,
  readImage,
  readImages,
  removeTempFile,
  savePictureToAlbum,
} from './picture-files'

const log = createLog('web-requests/media')

const sources: Record<string, PictureSource[]> = {
  photoLibrary: ['album'],
  camera: ['camera'],
  all: ['album', 'camera'],
}

/** Returns the sources that the picker offers. For an unknown source, returns `undefined`, so that the picker offers all sources. */
const parseSources = (source = '') => (Object.hasOwn(sources, source) ? sources[source] : undefined)

const fileUrl = (path: string) => `file://${phone.files.toAbsolute(path)}`

function parseCropSize({ size }: ImagePickRequest) {
  const [box] = Array.isArray(size) ? (size as unknown[]) : []
  const isBox = Array.isArray(box) && box.length === 2 && box.every(side => typeof side === 'number')
  return isBox ? { width: box[0] as number, height: box[1] as number } : undefined
}

interface Picture {
  path: string
  width: number
  height: number
}

/**
 * Resizes a picture so that it fits into a box, and keeps its aspect ratio. A picture that is smaller than the box is enlarged. `quality`
 * is a percentage.
 */
async function scaleToFit(picture: Picture, box: { width: number; height: number }, quality: number) {
  const isWide = picture.width / box.width > picture.height / box.height
  const side = isWide ? { width: box.width } : { height: box.height }
  return (await phone.pictures.compress({ path: picture.path, quality, longestSide, ...side })).path
}

async function scaleDown(picture: Picture, quality: number) {
  if (Math.max(picture.width, picture.height) <= longestSide) return picture.path
  return scaleToFit(picture, { width: longestSide, height: longestSide }, quality)
}

/** Lets the user choose one picture and crop it. */
async function imagePicker(params: ImagePickRequest | void) {
  const request = params ?? {}
  const quality = Number(request.quality ?? 80)
  const box = parseCropSize(request)
  const extension = /^png$/i.test(request.filetype ?? '') ? 'png' : 'jpg'
  const [source] = await phone.pictures
    .chooseImage({ count: 1, sources: parseSources(request.source) })
    .finally(() => phone.dialogs.hideLoading())

  const picture = await phone.pictures.crop({
    source_path: fileUrl(source!),
    targetPath: fileUrl(`_doc/cache/img_picker_tmp_croped-${Date.now()}.${extension}`),
    crop_style: 'rectangle',
    compress_format: extension,
    compress_quality: box ? 100 : quality,
    ...(box && !request.freeCrop && { ratio_x: box.width, ratio_y: box.height }),
    aspect_ratio_presets: ['square', 'ratio3x2', 'original', 'ratio4x3', 'ratio16x9'],
    android: {
      toolbar_title: '裁剪',
      toolbar_color: '#b07c37',
      toolbar_widget_color: '#e9e9e9',
      init_aspect_ratio: 'original',
    },
    ios: { title: '裁剪' },
  })
  return readImage(box ? await scaleToFit(picture, box, quality) : await scaleDown(picture, quality))
}

/** Lets the user choose pictures from the album, and makes smaller copies. Leaves out pictures that can't be copied. */
async function imagePickerAndGetPictures(params: PicturesRequest | void) {
  const { maximumImagesCount = 9, quality = 80, width = 'auto', height = 'auto', showLoading = false } = params ?? {}
  if (showLoading) phone.dialogs.showLoading('图片处理中……')
  try {
    const chosen = await phone.pictures.chooseImage({ count: maximumImagesCount, sources: ['album'] })
    const scaled = await Promise.all(
      chosen.map(path =>
        phone.pictures
          .compress({ path, quality, width, height, longestSide, format: 'jpg' })
          .catch(reason => log('one picture less', errMsg(reason))),
      ),
    )
    return await readImages(scaled.flatMap(picture => picture?.path ?? []))
  } finally {
    if (showLoading) phone.dialogs.hideLoading()
  }
}

/**
 * Lets the user choose a picture from the album and crop it. Returns lists with its path and content, which are empty if it wasn't cropped.
 */
async function imagePickerAndCropImage() {
  const chosen = await phone.pictures.chooseImage({ count: 1, sources: ['album'] })
  const cropped = await Promise.all(
    chosen.map(path =>
      phone.pictures
        .crop({ source_path: fileUrl(path) })
        .then(picture => scaleDown(picture, 80))
        .catch(reason => log('not cropped', errMsg(reason))),
    ),
  )
  return readImages(cropped.flatMap(path => path ?? []))
}

/**
 * Lets the user record a video of up to a minute (`source` "camera"), choose one ("photoLibrary"), or decide between both ("all", the
 * default). Returns a list with one entry: the video's path (`uri`), its `size`, and a thumbnail as base64 text without "data:…" (`thumb`).
 */
async function moviePicker(params: { source?: string } | void) {
  const { path, size } = await phone.pictures.chooseVideo({
    sources: parseSources(params?.source),
    compressed: true,
    maxSeconds: 60,
    camera: 'back',
  })
  const thumbnail = `_doc/cache/video_thumbnail-${Date.now()}.png`
  await phone.pictures
    .videoThumbnail({ source: fileUrl(path), target: fileUrl(thumbnail) })
    .catch(reason => log('no thumbnail', errMsg(reason)))
  try {
    return [{ uri: path, size, thumb: (await pathToBase64(thumbnail)).split(',').pop()! }]
  } finally {
    await removeTempFile(thumbnail)
  }
}

/**
 * Saves the picture at `url`, a web address or a local path, to the photo album. Returns the path of the source file; a downloaded file is
 * already deleted by then. `format` is the file extension for a download, by default "png".
 */
async function saveImage(params: { url?: string; format?: string } | void) {
  const { url, format } = params ?? {}
  if (!url) throw new Error('no url')
  const start = url.toLowerCase()
  if (/^https?:\/\//.test(start)) {
    const target = `_doc/cache/save_img_tmp-${Date.now()}.${checkFormat(format)}`
    try {
      const path = await downloadImage(url, target)
      await phone.pictures.saveToAlbum({ path })
      return path
    } finally {
      await removeTempFile(target)
    }
  }
  const isKitPath = /^_(www|doc|download|documents)\//.test(start)
  if (!isKitPath && !/^(file:\/\/|\/)/.test(start)) throw new Error(`unknow format path:${url}`)
  const path = isKitPath ? url : phone.files.toKitPath(url.replace(/^file:\/\//i, ''))
  await phone.pictures.saveToAlbum({ path })
  return path
}

function isInsidePackage(path: string) {
  let depth = 0
  return (
    !/^[/\\]|:|\\/.test(path)
    && path.split('/').every(part => {
      if (part === '..') depth--
      else if (part && part !== '.') depth++
      return depth >= 0
    })
  )
}

async function readFile({ filePath }: { filePath: string }, { container }: Call) {
  if (!isInsidePackage(filePath)) throw new ShellError('mapp_err', 'This file is not in the package')
  return phone.files.readText(`_www/hybrid/html/${container.h5Dir}/${filePath}`)
}

/**
 * Scans a code and returns its text and type. The text is empty if the user cancels or has refused the camera, because the page would show
 * a message for any failure. The message for a refused camera is already visible.
 */
async function barcodeScanner() {
  const { result, scanType } = await phone.scanner.scanCode({}).catch(error => {
    if (/cancel/.test(error?.errMsg) || errCode(error) === `${permissionRefused}`) return { result: '', scanType: '' }
    throw error
  })
  return { text: result, scanType }
}

export const mediaEvents: Handlers = {
  imagePicker,
  'imagePicker.getPictures': imagePickerAndGetPictures,
  cropImage: imagePickerAndCropImage,
  moviePicker,
  saveImage,
  saveBase64Image: ({ data, prefix, format }) => savePictureToAlbum(data, prefix, format),
  readFile,
  barcodeScanner,
}
