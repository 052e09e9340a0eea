import { ref } from 'vue'

/** The phone's clock. */
export const now = ref(new Date())
setInterval(() => (now.value = new Date()), 5000)

export const timeOf = (date: Date) => date.toTimeString().slice(0, 5)

export const dayOf = (date: Date) => date.toLocaleDateString('zh-CN', { month: 'long', day: 'numeric', weekday: 'long' })
