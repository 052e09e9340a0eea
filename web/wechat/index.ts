export { default as LongChat } from './messages/long-chat.vue'
