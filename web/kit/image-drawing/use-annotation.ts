import { onBeforeUnmount, onMounted, reactive, ref, shallowRef, type Ref } from 'vue'
import { uploadBase64Image } from '@/core/calls/files'
import { failureText } from '@/core/format/failure-text'
import { fetchPicture, toDataUrl, toImageUrl } from '@/core/images'
import { isCancelled } from '@/core/request/failure'
import { message } from '@/core/services'
import type { Id } from '@/core/wire'
import { loadPicture } from '../image-uploader/scale-picture'
import { whileLoading } from '../requests/while-loading'
import { uploadPicture } from '../image-uploader/upload-picture'
import type { Scene } from './scene'
import { colors, type Pen } from './tools'

const loadImage = async (path: string) => loadPicture(await fetchPicture(toImageUrl(path)))

interface Pictures {
  picture: string
  original: string
  shopId?: Id
  address?: string
}

interface Elements {
  box: Ref<HTMLElement | undefined>
  canvas: Ref<HTMLDivElement | undefined>
}

/** Loads a picture into a drawing area (`scene`) when the component has been mounted. `save` uploads the picture with its drawings. */
export function useAnnotation({ picture, original, shopId, address }: Pictures, { box, canvas }: Elements) {
  const pen = reactive<Pen>({ tool: 'pencil', size: 2, color: colors[0]! })
  const scene = shallowRef<Scene>()
  const state = ref<'loading' | 'open' | 'failed'>('loading')
  /** Whether drawings that were saved earlier have been removed. */
  let isCleared = false
  let isClosed = false
  let sizes: ResizeObserver | undefined

  async function openPicture() {
    state.value = 'loading'
    try {
      const [{ createScene }, image] = await Promise.all([import('./scene'), loadImage(picture)])
      if (isClosed) return
      let height = 0
      // The first call displays the picture. If the on-screen keyboard was still closing, the box grows, and a further call enlarges the picture.
      sizes = new ResizeObserver(() => {
        const { clientHeight } = box.value!
        if (isChanged() || clientHeight <= height) return
        height = clientHeight
        scene.value?.close()
        scene.value = createScene(canvas.value!, image, box.value!, pen)
      })
      sizes.observe(box.value!)
      state.value = 'open'
    } catch {
      state.value = 'failed'
    }
  }
  onMounted(openPicture)
  onBeforeUnmount(() => {
    isClosed = true
    sizes?.disconnect()
    scene.value?.close()
  })

  async function restoreOriginal() {
    try {
      const image = await loadImage(original)
      scene.value?.reset(image)
      isCleared = picture !== original
    } catch {
      message.showToast({ title: '图片加载失败', icon: 'error' })
    }
  }

  async function upload(drawn: Blob) {
    // Customers have no account. They upload to `address`, which accepts only files.
    if (address) return uploadPicture(drawn, { shopId, module: 'customer', address })
    // Pictures with drawings don't belong to a shop.
    const reply = await uploadBase64Image({ shopId: 0, module: 'customer', base64Img: await toDataUrl(drawn) })
    if (reply.code !== 'SUCCESS' || !reply.content?.filepath) throw reply
    return reply.content.filepath
  }

  /**
   * Uploads the picture with its drawings and returns its path. Returns `undefined` if the picture isn't open yet, or if the upload fails,
   * which is shown to the user.
   */
  async function save() {
    if (!scene.value) return
    try {
      return await whileLoading(scene.value.toPicture().then(upload))
    } catch (reason) {
      if (!isCancelled(reason)) message.showToast({ title: failureText(reason, '图片上传失败'), icon: 'error' })
    }
  }

  const isChanged = () => isCleared || !!scene.value?.shapeCount.value

  return { pen, scene, state, isChanged, openPicture, restoreOriginal, save }
}
