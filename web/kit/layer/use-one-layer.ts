import { shallowRef } from 'vue'

/**
 * For pages with several layers, of which only one can be open.
 * `opened` is the name of that layer. `layer(name)` returns its props and listeners: `<edit-sheet v-bind="layer('edit')" />`.
 */
export function useOneLayer<Name extends string>() {
  const opened = shallowRef<Name>()
  const layer = (name: Name) => ({
    show: opened.value === name,
    'onUpdate:show': (show?: boolean) => void (opened.value = show ? name : undefined),
  })
  return { opened, layer }
}
