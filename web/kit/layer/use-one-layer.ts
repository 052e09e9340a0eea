import { shallowRef } from 'vue'

/**
 * For pages with several layers, of which only one can be open. Set `opened` to the name of a layer to open it, or to `undefined` to close
 * it. In the template, `layer` connects a layer with its name: `<edit-sheet v-bind="layer('edit')" />`.
 */
export function useOneLayer<Name extends string>() {
  const opened = shallowRef<Name>()
  const layer = (name: Name) => ({
    show: opened.value === name,
    'onUpdate:show': (show?: boolean) => void (opened.value = show ? name : undefined),
  })
  return { opened, layer }
}
