/** Sample chat for the gallery. */
export { default as LongChat } from './messages/long-chat.vue'
