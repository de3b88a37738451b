import { AccountStore } from '@/core/storage';
import { defineModule, type Mutations } from '../kit';
import { carrying, plain, set } from '../kit/shapes';
import type { NewsItem, NewsList, NewsOptions } from './records';
import { sagas } from './workers';

export type { NewsItem } from './records';

type Banner = NewsItem | Record<string, never>;

type State = {
  loading: boolean;
  blogs: NewsList;
  /** The critical item that the frame of every screen shows; empty when there is none. */
  urgentInfo: Banner;
  /** The one that was shown last, as the device kept it. */
  previousUrgentInfo: Banner;
  isUrgentInfoClosed: boolean;
};

const state: State = {
  loading: false,
  blogs: { items: [], meta: null },
  urgentInfo: {},
  previousUrgentInfo: {},
  isUrgentInfoClosed: false,
};

declare module '@/core/appStore' {
  interface Fields {
    BLOG_GET_BLOGS: { payload?: NewsOptions };
    BLOG_GET_BLOG: { payload: { id?: number | string } };
    BLOG_SET_IS_URGENT_INFO_CLOSED: { payload: boolean };
    BLOG_SET_LOADING: { payload: boolean };
    BLOG_SET_BLOGS: { payload: State['blogs'] };
    BLOG_SET_PREVIOUS_URGENT_INFO: { payload: State['previousUrgentInfo'] };
    BLOG_SET_URGENT_INFO: { payload: State['urgentInfo'] };
  }
}

const actions = {
  getBlogs: carrying('BLOG_GET_BLOGS'),
  getBlog: carrying('BLOG_GET_BLOG'),
  getUrgentInfo: plain('BLOG_GET_URGENT_INFO'),
  setIsUrgentInfoClosed: carrying('BLOG_SET_IS_URGENT_INFO_CLOSED'),
};

// What the user saw and closed is also kept on the device, for the next start.
const mutations: Mutations<State> = {
  BLOG_SET_LOADING: set('loading'),
  BLOG_SET_BLOGS: set('blogs'),
  BLOG_SET_URGENT_INFO: (blogs, { payload }) => {
    blogs.urgentInfo = payload;
    AccountStore.setPreviousUrgentInfo(JSON.stringify(payload));
  },
  BLOG_SET_PREVIOUS_URGENT_INFO: set('previousUrgentInfo'),
  BLOG_SET_IS_URGENT_INFO_CLOSED: (blogs, { payload }) => {
    blogs.isUrgentInfoClosed = payload;
    AccountStore.setIsUrgentInfoClosed(payload);
  },
  BLOG_RESET: (blogs) => {
    Object.assign(blogs, state);
  },
};

export const blogs = defineModule({ name: 'blogs', state, actions, mutations, sagas });
