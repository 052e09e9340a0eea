/*
 * Shares one clock that is renewed every five seconds, and formats dates for display.
 */
import { ref } from 'vue'

export const now = ref(new Date())
setInterval(() => (now.value = new Date()), 5000)

/**
 * Cuts a text such as "14:05:09 GMT+0800" down to "14:05".
 */
export const formatTime = (date: Date) => date.toTimeString().slice(0, 5)

export const formatDay = (date: Date) => date.toLocaleDateString('zh-CN', { month: 'long', day: 'numeric', weekday: 'long' })
