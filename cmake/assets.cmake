# The assets, copied beside the modules so that the package is complete; the fonts are made for it.

set(asset_folders images cards avatars bgmusic sound locales data)
file(WRITE ${PACKAGE_DIR}/__init__.py "")
file(WRITE ${PACKAGE_DIR}/services/__init__.py "")

foreach(folder ${asset_folders})
    if(NOT IS_DIRECTORY ${CMAKE_SOURCE_DIR}/OrvikCode/${folder})
        continue()
    endif()
    file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/OrvikCode/${folder}/*)
    set(stamp ${CMAKE_BINARY_DIR}/assets-${folder}.stamp)
    add_custom_command(OUTPUT ${stamp}
        COMMAND ${CMAKE_COMMAND} -E rm -rf ${PACKAGE_DIR}/${folder}
        COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/OrvikCode/${folder} ${PACKAGE_DIR}/${folder}
        COMMAND ${CMAKE_COMMAND} -E touch ${stamp}
        DEPENDS ${files})
    list(APPEND stamps ${stamp})
endforeach()

set(make_fonts ${CMAKE_SOURCE_DIR}/art/fonts/make_fonts.py)
if(EXISTS ${make_fonts} AND NOT SANITIZE)
    set(fonts ${PACKAGE_DIR}/fonts/NotoSansSC-Regular.ttf ${PACKAGE_DIR}/fonts/NotoSansSC-Bold.ttf)
    add_custom_command(OUTPUT ${fonts}
        COMMAND ${Python_EXECUTABLE} ${make_fonts} ${PACKAGE_DIR}/fonts
        DEPENDS ${make_fonts})
    list(APPEND stamps ${fonts})
endif()
if(NOT SANITIZE)
    add_custom_target(assets ALL DEPENDS ${stamps})
endif()
